/*
 * Takes a still from a video, cuts the phone out of it and encodes a canvas as an image.
 * `photograph` has to fill `whole` before `cutOut` reads it, and both draw over the canvases they
 * are given, so a later picture replaces the earlier one.
 */
import type { BoundingBox } from './object-detection.ts'

/** Two canvases: the whole picture, and the phone alone. */
export interface Photograph {
  whole: HTMLCanvasElement
  device: HTMLCanvasElement
}

export function newPhotograph(): Photograph {
  return { whole: document.createElement('canvas'), device: document.createElement('canvas') }
}

export function photograph(video: HTMLVideoElement, { whole }: Photograph): void {
  // A new size also clears it.
  Object.assign(whole, { width: video.videoWidth, height: video.videoHeight })
  whole.getContext('2d')?.drawImage(video, 0, 0)
}

/** Cuts the phone out, with that margin where the picture has it. */
export function cutOut({ whole, device }: Photograph, box: BoundingBox, margin: number): void {
  // A box that starts at 10 and is 100 wide, with a margin of 20, is cut from 0 instead of -10.
  // Its width is then 130 and not 140, if the picture reaches that far.
  const [left, top] = [Math.max(box[0] - margin, 0), Math.max(box[1] - margin, 0)]
  const width = Math.min(box[0] + box[2] + margin, whole.width) - left
  const height = Math.min(box[1] + box[3] + margin, whole.height) - top
  Object.assign(device, { width, height })
  const pen = device.getContext('2d')
  if (!pen) throw new Error('Failed to get device canvas context')
  pen.drawImage(whole, left, top, width, height, 0, 0, width, height)
}

export function toBlob(canvas: HTMLCanvasElement, type: string, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const settle = (blob: Blob | null) => (blob ? resolve(blob) : reject(new Error('Could not get blob from canvas')))
    canvas.toBlob(settle, type, quality)
  })
}
