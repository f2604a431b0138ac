/** How long each thing is there, in milliseconds. */
const turn = 5000

const things = [drawClock, drawStopSign, drawBall]

/** One everyday thing after another. */
export function drawThing(pen: CanvasRenderingContext2D): void {
  things[Math.floor(Date.now() / turn) % things.length]?.(pen)
}

function fill(pen: CanvasRenderingContext2D, colour: string): void {
  pen.fillStyle = colour
  pen.fillRect(0, 0, pen.canvas.width, pen.canvas.height)
}

function drawClock(pen: CanvasRenderingContext2D): void {
  fill(pen, '#e9e2d4')
}

function drawStopSign(pen: CanvasRenderingContext2D): void {
  fill(pen, '#9fc6e8')
}

function drawBall(pen: CanvasRenderingContext2D): void {
  fill(pen, '#7fbf5f')
}
