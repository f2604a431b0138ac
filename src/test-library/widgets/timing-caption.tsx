/*
 * Draws an optional icon and a text in one inline row. `style` lands on the outer span and so wins
 * over the class there, for instance over its top margin of 25 pixels.
 */
import type { CSSProperties } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Image } from './image.tsx'

/** How long a test takes. */
export function TimingCaption({ text, icon, style }: { text: string; icon?: string; style?: CSSProperties }) {
  const { classes } = useStyles()
  return (
    <span className={classes.timingCaption} style={style}>
      <Image src={icon} />
      {text}
    </span>
  )
}

const useStyles = makeStyles({ name: 'TimingCaption' })({
  timingCaption: {
    display: 'inline-flex',
    alignItems: 'center',
    gap: 5,
    marginTop: 25,
    fontSize: '0.9375rem',
    fontWeight: 300,
    lineHeight: 4 / 3,
  },
})
