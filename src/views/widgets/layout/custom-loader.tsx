import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'
import { useOwnWords } from '../text/own-words.ts'

interface CustomLoaderProps {
  /** In pixels. */
  size?: number
  /** The blades are grey unless they take a colour of the theme, or that of the text around them. */
  color?: 'primary' | 'inherit'
}

const blades = Array.from({ length: 12 }, (_, index) => index)

/** A small spinner for a part of a page. */
export function CustomLoader({ size = 24, color }: CustomLoaderProps) {
  const { classes, cx } = useStyles()
  return (
    <span
      role="progressbar"
      aria-label={useOwnWords().loading}
      className={cx(classes.spinner, color && classes[color])}
      style={{ fontSize: size }}
    >
      {blades.map(blade => (
        <span
          key={blade}
          className={classes.spinnerBlade}
          style={{ animationDelay: `${blade * 0.083}s`, transform: `rotate(${blade * 30}deg)` }}
        />
      ))}
    </span>
  )
}

const fade = keyframes({
  from: { backgroundColor: 'var(--blade, #69717d)' },
  to: { backgroundColor: 'transparent' },
})

const useStyles = makeStyles({ name: 'CustomLoader' })(({ palette }) => ({
  spinner: { display: 'inline-block', position: 'relative', width: '1em', height: '1em' },
  spinnerBlade: {
    position: 'absolute',
    left: '0.4629em',
    bottom: 0,
    width: '0.074em',
    height: '0.2777em',
    borderRadius: '0.0555em',
    backgroundColor: 'transparent',
    transformOrigin: 'center -0.2222em',
    animation: `${fade} 1s infinite linear`,
  },
  primary: { '--blade': palette.primary.main },
  inherit: { '--blade': 'currentColor' },
}))
