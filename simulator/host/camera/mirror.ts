import { drawGrain } from './grain.ts'

/** Where the phone lies on the camera's picture, and its edge. */
const [left, top, width, height] = [124, 100, 232, 418]
const edge = 10

/**
 * The phone itself in a mirror on a wall, and on its screen whatever colours the app shows there at the moment. A broken
 * screen has lines and cracks in magenta.
 */
export function drawMirror(pen: CanvasRenderingContext2D, page: Window, isBroken: boolean): void {
  pen.fillStyle = '#c7b299'
  pen.fillRect(0, 0, 480, 520)
  pen.fillStyle = '#8b6a4a'
  pen.fillRect(0, 520, 480, 120)
  pen.save()
  Object.assign(pen, { shadowColor: '#000a', shadowBlur: 24, shadowOffsetY: 10 })
  pen.fillStyle = '#222'
  pen.beginPath()
  pen.roundRect(left, top, width, height, 20)
  pen.fill()
  pen.restore()
  pen.strokeStyle = '#fff'
  pen.lineWidth = 3
  pen.stroke()

  drawGrain(pen)
  const screen = new Path2D()
  screen.rect(left + edge, top + edge, width - 2 * edge, height - 2 * edge)
  pen.save()
  pen.clip(screen)
  pen.translate(left + width - edge, top + edge)
  pen.scale((2 * edge - width) / page.innerWidth, (height - 2 * edge) / page.innerHeight)
  drawColours(pen, page)
  pen.restore()
  pen.save()
  pen.clip(screen)
  drawGrain(pen, 0.3)
  pen.restore()
  if (isBroken) drawDamage(pen)
}

/** Paints the page's boxes in their colours. Pictures in canvases show, too, such as codes. */
function drawColours(pen: CanvasRenderingContext2D, page: Window): void {
  const tests = page.document.getElementById('dtl-container')
  const isTesting = tests && page.getComputedStyle(tests).display !== 'none'
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, page.innerWidth, page.innerHeight)
  const layers: { level: number; draw(): void }[] = []
  const visit = (element: Element, opacity: number, level: number) => {
    const style = page.getComputedStyle(element)
    const visible = opacity * Number(style.opacity)
    if (!visible || style.display === 'none' || style.visibility === 'hidden') return
    const own = level + (Number(style.zIndex) || 0)
    const { x, y, width: across, height: down } = element.getBoundingClientRect()
    layers.push({
      level: own,
      draw() {
        pen.globalAlpha = visible
        pen.fillStyle = style.backgroundColor
        pen.fillRect(x, y, across, down)
        if (element.localName !== 'canvas' || !across) return
        // What a page turns round for the mirror reads right in it.
        pen.save()
        pen.translate(x + across, y)
        pen.scale(-1, 1)
        pen.drawImage(element as HTMLCanvasElement, 0, 0, across, down)
        pen.restore()
      },
    })
    for (const child of element.children) visit(child, visible, own)
  }
  visit(isTesting ? tests : page.document.body, 1, 0)
  for (const { draw } of layers.toSorted((one, other) => one.level - other.level)) draw()
}

/** Lines of a broken display, and splinters around the spot that it fell on. */
function drawDamage(pen: CanvasRenderingContext2D): void {
  pen.fillStyle = pen.strokeStyle = '#d400d4'
  pen.lineWidth = 3
  for (const x of [290, 302, 320]) pen.fillRect(x, top + 60, 4, height - 120)
  for (let splinter = 0; splinter < 30; splinter += 1) {
    const angle = splinter * 2.4
    const distance = 14 + splinter * 2.2
    pen.beginPath()
    pen.moveTo(210 + distance * Math.cos(angle), 350 + distance * Math.sin(angle))
    pen.lineTo(210 + (distance + 12) * Math.cos(angle + 0.1), 350 + (distance + 12) * Math.sin(angle + 0.1))
    pen.stroke()
  }
}
