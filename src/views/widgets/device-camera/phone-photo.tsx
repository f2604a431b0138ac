import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DeviceCapture } from './camera-settings.ts'

interface PhonePhotoProps {
  capture: Pick<DeviceCapture, 'completeImageBlob' | 'detectedBbox' | 'frame'>
  alt: string
  className?: string | undefined
  classes?: { complete?: string; device?: string }
}

/** A photograph in which only the phone is sharp. */
export function PhonePhoto({ capture, alt, className, classes: own = {} }: PhonePhotoProps) {
  const { completeImageBlob, frame, detectedBbox } = capture
  const { classes, cx } = useStyles()
  const address = useAddress(completeImageBlob)
  const [x, y, width, height] = detectedBbox
  const sides = [y / frame.height, 1 - (x + width) / frame.width, 1 - (y + height) / frame.height, x / frame.width]
  const clipPath = `inset(${sides.map(side => `${Math.max(side * 100, 0)}%`).join(' ')} round 6px)`
  return (
    <div className={cx(classes.photo, className)} style={{ aspectRatio: `${frame.width} / ${frame.height}` }}>
      <img src={address} alt={alt} className={cx(classes.picture, classes.blurred, own.complete)} />
      <img src={address} alt="" className={cx(classes.picture, own.device)} style={{ clipPath }} />
    </div>
  )
}

/** An address for a picture in memory, for as long as it is shown. */
export function useAddress(blob: Blob | undefined): string | undefined {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!blob) return
    const made = URL.createObjectURL(blob)
    setAddress(made)
    return () => {
      setAddress(undefined)
      URL.revokeObjectURL(made)
    }
  }, [blob])
  return address
}

const useStyles = makeStyles({ name: 'PhonePhoto' })({
  photo: { position: 'relative', overflow: 'hidden', borderRadius: 12 },
  picture: { position: 'absolute', inset: 0, width: '100%', height: '100%' },
  blurred: { filter: 'blur(8px)' },
})
