/*
 * Draws the whole photograph twice in one SVG, blurred below and sharp above, with the upper one
 * clipped to the phone's box. The view box has the frame's size, so the box's numbers hold at
 * whatever size the drawing is shown. Both layers share the one address that `useAddress` makes.
 */
import { useEffect, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DeviceCapture } from './camera-settings.ts'

interface PhonePhotoProps {
  capture: Pick<DeviceCapture, 'completeImageBlob' | 'detectedBbox' | 'frame'>
  alt: string
  className?: string | undefined
  classes?: { complete?: string; device?: string }
}

/** A photograph in which only the phone is sharp, as large as its place allows. */
export function PhonePhoto({ capture, alt, className, classes: own = {} }: PhonePhotoProps) {
  const { completeImageBlob, frame, detectedBbox } = capture
  const { classes, cx } = useStyles()
  // An id of its own keeps several photographs on one page from clipping with each other's box.
  const phone = useId()
  const href = useAddress(completeImageBlob)
  const [x, y, width, height] = detectedBbox
  return (
    <svg viewBox={`0 0 ${frame.width} ${frame.height}`} role="img" aria-label={alt} className={className}>
      <clipPath id={phone}>
        <rect x={x} y={y} width={width} height={height} rx={6} />
      </clipPath>
      <image href={href} {...frame} className={cx(classes.blurred, own.complete)} />
      <image href={href} {...frame} clipPath={`url(#${phone})`} className={own.device} />
    </svg>
  )
}

/** An address for a picture in memory, for as long as it is shown. */
export function useAddress(blob: Blob | undefined): string | undefined {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!blob) return
    const made = URL.createObjectURL(blob)
    setAddress(made)
    // Runs when the blob changes or the view goes. An address that is not revoked keeps its
    // picture in memory as long as the page lives.
    return () => {
      setAddress(undefined)
      URL.revokeObjectURL(made)
    }
  }, [blob])
  return address
}

const useStyles = makeStyles({ name: 'PhonePhoto' })({
  blurred: { filter: 'blur(8px)' },
})
