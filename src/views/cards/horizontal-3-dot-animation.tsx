import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'

const fade = keyframes({ '0%': { opacity: 1 }, '50%, 100%': { opacity: 0.2 } })

/** Somebody is about to say something. */
export function Horizontal3DotAnimation() {
  const { classes } = useStyles()
  return (
    <div className={classes.dots} aria-hidden>
      <span />
      <span />
      <span />
    </div>
  )
}

const useStyles = makeStyles({ name: 'Horizontal3DotAnimation' })(({ palette, spacing }) => ({
  dots: {
    display: 'flex',
    gap: spacing(1.5),
    padding: spacing(1, 0.5),
    '& span': {
      width: 10,
      height: 10,
      borderRadius: 5,
      background: palette.text.secondary,
      animation: `${fade} 1.5s linear infinite`,
    },
    '& span:nth-of-type(2)': { animationDelay: '0.5s' },
    '& span:nth-of-type(3)': { animationDelay: '1s' },
  },
}))
