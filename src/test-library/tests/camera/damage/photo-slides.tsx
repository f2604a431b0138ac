/*
 * Shows one capture after another, with the place of the current one as its only state and arrows
 * that appear from two captures on.
 */
import { IconButton, SvgIcon } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { type DeviceCapture, PhonePhoto } from '#views/widgets/device-camera'

/** The photographs, one at a time. */
export function PhotoSlides({ captures, alt }: { captures: DeviceCapture[]; alt: string }) {
  const { classes } = useStyles()
  const [current, setCurrent] = useState(0)
  const capture = captures[current]
  // An empty list, or a place beyond its end, shows nothing.
  if (!capture) return null
  // The arrow is disabled where no capture follows: with three captures, the last has place 2, so
  // next is 3 and finds nothing; before the first it is -1.
  const arrow = (label: string, icon: string, next: number) => (
    <IconButton aria-label={label} disabled={!captures[next]} onClick={() => setCurrent(next)}>
      <SvgIcon>
        <path d={icon} />
      </SvgIcon>
    </IconButton>
  )
  return (
    <div className={classes.slides}>
      {captures.length > 1 && arrow('Previous picture', 'M15.4 7.4 14 6l-6 6 6 6 1.4-1.4L10.8 12z', current - 1)}
      <PhonePhoto capture={capture} alt={alt} className={classes.photo} />
      {captures.length > 1 && arrow('Next picture', 'M10 6 8.6 7.4l4.6 4.6-4.6 4.6L10 18l6-6z', current + 1)}
    </div>
  )
}

const useStyles = makeStyles({ name: 'PhotoSlides' })({
  slides: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: 4, width: '100%', height: '100%' },
  photo: { flex: 1, minWidth: 0, height: '100%' },
})
