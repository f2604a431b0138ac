/*
 * Paints one of three flat drawings, chosen by the time of day, and lays grain over it. Every
 * drawing first fills the whole 480 by 640 picture, so nothing of the one before shows through.
 */
import { drawGrain } from './grain.ts'

/** How long each thing is there, in milliseconds. */
const turn = 5000
const things = [drawClock, drawStopSign, drawUmbrella]

/** One everyday thing after another. */
export function drawThing(pen: CanvasRenderingContext2D): void {
  // No state is kept between calls. At 12000 ms, floor(12000 / 5000) is 2, the umbrella; at 15000
  // ms it is 3, and 3 % 3 = 0 brings back the clock.
  things[Math.floor(Date.now() / turn) % things.length]?.(pen)
  drawGrain(pen)
}

function fill(pen: CanvasRenderingContext2D, colour: string, shape: string): void {
  pen.fillStyle = colour
  pen.fill(new Path2D(shape))
}

function drawClock(pen: CanvasRenderingContext2D): void {
  fill(pen, '#e9e2d4', 'M0 0H480V640H0z')
  for (const [colour, radius] of [
    ['#222', 150],
    ['#fff', 134],
  ] as const) {
    pen.fillStyle = colour
    pen.beginPath()
    pen.arc(240, 300, radius, 0, 2 * Math.PI)
    pen.fill()
  }
  // Turns count clockwise from twelve o'clock, with 1 as a full circle. The bar points up before
  // it is rotated, and a negative `from` lets it reach a little past the centre.
  const hand = (turns: number, from: number, to: number, width: number) => {
    pen.save()
    pen.translate(240, 300)
    pen.rotate(turns * 2 * Math.PI)
    pen.fillStyle = '#222'
    pen.fillRect(-width / 2, -to, width, to - from)
    pen.restore()
  }
  for (let hour = 0; hour < 12; hour += 1) hand(hour / 12, 98, 124, 8)
  // 2 / 12 of a turn is 60 degrees, so with the longer hand straight up the clock shows two.
  hand(2 / 12, -5, 90, 10)
  hand(0, -5, 115, 7)
}

function drawStopSign(pen: CanvasRenderingContext2D): void {
  fill(pen, '#9fc6e8', 'M0 0H480V640H0z')
  fill(pen, '#888', 'M230 380h20v260h-20z')
  fill(pen, '#fff', 'M182 160h116l82 82v116l-82 82H182l-82-82V242z')
  fill(pen, '#c1121f', 'M187 172h106l75 75v106l-75 75H187l-75-75V247z')
  pen.fillStyle = '#fff'
  pen.textAlign = 'center'
  pen.font = 'bold 84px Arial, sans-serif'
  pen.fillText('STOP', 240, 330)
}

function drawUmbrella(pen: CanvasRenderingContext2D): void {
  fill(pen, '#cfe2ee', 'M0 0H480V640H0z')
  const cloth = 'M60 320a180 180 0 0 1 360 0q-30-24-60 0-30-24-60 0-30-24-60 0-30-24-60 0-30-24-60 0-30-24-60 0z'
  fill(pen, '#d3232f', cloth)
  pen.strokeStyle = '#5a3a1a'
  pen.lineWidth = 10
  pen.stroke(new Path2D('M240 300v210q0 30 30 30t30-30'))
}
