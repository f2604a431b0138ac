/*
 * Paints a camera frame on a canvas at the frame's own size and strokes closed outlines over it,
 * again whenever the image, the lines or their style change.
 */
import { useEffect, useRef } from 'react'
import type { Point } from './sight.ts'

interface FramePictureProps {
  image: ImageData | undefined
  /** Closed lines over it, in this colour and width. */
  lines: Point[][]
  colour: string
  lineWidth: number
  label: string
  className?: string | undefined
}

/** A frame of the camera with something marked on it. */
export function FramePicture({ image, lines, colour, lineWidth, label, className }: FramePictureProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const pen = canvas.current?.getContext('2d')
    // Without an image the canvas stays as it is.
    if (!pen || !image) return
    // Setting the size clears the canvas and resets the pen, so it must come before the pixels and
    // the stroke style.
    Object.assign(pen.canvas, { width: image.width, height: image.height })
    pen.putImageData(image, 0, 0)
    Object.assign(pen, { strokeStyle: colour, lineWidth })
    for (const line of lines) {
      pen.beginPath()
      // On a fresh path the first lineTo only sets the starting point, so no moveTo is needed.
      for (const { x, y } of line) pen.lineTo(x, y)
      pen.closePath()
      pen.stroke()
    }
  }, [image, lines, colour, lineWidth])
  return <canvas ref={canvas} role="img" aria-label={label} className={className} />
}
