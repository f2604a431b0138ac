import { isolate } from '#shared'
import type { CertificateSection } from './certificate-facts.ts'
import { pictureToPdf } from './picture-to-pdf.ts'

/** In pixels: an A4 page as printers draw it well. */
const width = 1240
const height = 1754
const margin = 140

interface Look {
  text: string
  quiet: string
  accent: string
  font: string
}

/** The certificate as a document to keep. It is drawn, so that it looks alike in every language. */
export async function certificateFile(
  title: string,
  description: string,
  sections: CertificateSection[],
  { text, quiet, accent, font }: Look,
): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height)
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('This phone has no canvas to draw on')
  const isRightToLeft = document.dir === 'rtl'
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, width, height)
  pen.strokeStyle = accent
  pen.lineWidth = 6
  pen.strokeRect(margin / 2, margin / 2, width - margin, height - margin)
  pen.direction = isRightToLeft ? 'rtl' : 'ltr'
  pen.textAlign = 'start'

  let top = margin * 1.6
  const write = (words: string, size: number, colour: string, weight = 400, start = 0) => {
    pen.font = `${weight} ${size}px ${font}`
    pen.fillStyle = colour
    for (const line of fold(pen, words, width - 2 * margin - start)) {
      // What stands beside a caption is a fact.
      pen.fillText(start ? isolate(line) : line, isRightToLeft ? width - margin - start : margin + start, top)
      top += size * 1.4
    }
  }
  write(title, 64, accent, 700)
  write(description, 34, text)
  for (const { title, facts } of sections) {
    top += 60
    write(title, 40, text, 700)
    for (const { caption, value } of facts) {
      top += 14
      const line = top
      write(caption, 30, quiet)
      const below = top
      top = line
      write(value, 30, text, 600, 380)
      top = Math.max(top, below)
    }
  }
  const picture = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 })
  return pictureToPdf(new Uint8Array(await picture.arrayBuffer()), width, height)
}

/** Breaks a text where it would run out of the page. */
function fold(pen: OffscreenCanvasRenderingContext2D, text: string, room: number): string[] {
  const lines: string[] = []
  for (const word of text.split(/\s+/)) {
    const longer = [lines.at(-1), word].filter(Boolean).join(' ')
    if (lines.length === 0 || pen.measureText(longer).width > room) lines.push(word)
    else lines[lines.length - 1] = longer
  }
  return lines
}
