/** A document of one A4 page, filled by a JPEG picture of that many pixels. */
export function pictureToPdf(jpeg: Uint8Array, width: number, height: number): Blob {
  const page = '595 842'
  // Gives "q 595 0 0 842 0 0 cm": a picture is drawn one unit wide and high, and this matrix
  // stretches it over the page.
  const draw = `q ${page.replace(' ', ' 0 0 ')} 0 0 cm /Picture Do Q`
  const picture =
    `/Type /XObject /Subtype /Image /Width ${width} /Height ${height} ` +
    '/ColorSpace /DeviceRGB /BitsPerComponent 8 /Filter /DCTDecode'
  // An object's number is its place here plus one, and references such as `5 0 R` count on that
  // order. A pair becomes a stream, with its length added to the head.
  const objects: (string | [head: string, content: string | Uint8Array])[] = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${page}] /Contents 4 0 R /Resources << /XObject << /Picture 5 0 R >> >> >>`,
    ['', draw],
    [picture, jpeg],
  ]
  const parts: Uint8Array<ArrayBuffer>[] = []
  const encoder = new TextEncoder()
  let length = 0
  const write = (part: string | Uint8Array) => {
    const bytes = typeof part === 'string' ? encoder.encode(part) : new Uint8Array(part)
    parts.push(bytes)
    length += bytes.length
  }
  write('%PDF-1.4\n')
  const places = objects.map((object, index) => {
    // Taken before anything of the object is written. The first follows the 9 bytes of the header,
    // so its entry begins with "0000000009".
    const place = length
    write(`${index + 1} 0 obj\n`)
    if (typeof object === 'string') write(object)
    else {
      const [head, content] = object
      // For a string this counts characters, which equal bytes only while `draw` stays plain
      // ASCII.
      write(`<< ${head} /Length ${content.length} >>\nstream\n`)
      write(content)
      write('\nendstream')
    }
    write('\nendobj\n')
    // Each entry must be exactly 20 bytes long, with the space before the line break.
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const table = length
  const size = objects.length + 1
  write(`xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`)
  write(`trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`)
  return new Blob(parts, { type: 'application/pdf' })
}
