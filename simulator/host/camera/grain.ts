/**
 * Lays random dark and light specks over a camera picture. They are made once, on the first call,
 * and later calls share the same canvas, shifted at random so that the grain seems to move.
 */
let grain: HTMLCanvasElement | undefined

/** No camera's picture is without it, but what is brighter has less. */
export function drawGrain(pen: CanvasRenderingContext2D, strength = 1): void {
  grain ??= makeGrain()
  pen.globalAlpha = strength
  // The shift stays below 80 either way, so a picture of 480 by 640 is still covered: 560 - 80 =
  // 480 and 720 - 80 = 640.
  pen.drawImage(grain, -Math.random() * 80, -Math.random() * 80)
  pen.globalAlpha = 1
}

function makeGrain(): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width: 560, height: 720 })
  const tool = canvas.getContext('2d')
  const picture = tool?.createImageData(canvas.width, canvas.height)
  if (!tool || !picture) return canvas
  const { data } = picture
  for (let place = 0; place < data.length; place += 4) {
    const strength = Math.random() * 2 - 1
    data.fill(strength > 0 ? 255 : 0, place, place + 3)
    data[place + 3] = Math.abs(strength) * 30
  }
  tool.putImageData(picture, 0, 0)
  return canvas
}
