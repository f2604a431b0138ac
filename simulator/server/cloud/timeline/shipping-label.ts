/** The label of a parcel: a PDF document as base64 text. */
export function shippingLabel(trackingId: string): string {
  return pdf(`BT /F1 36 Tf 60 300 Td (Shipping label) Tj 0 -60 Td (${trackingId}) Tj ET`)
}

function pdf(drawing: string): string {
  // References such as 4 0 R rely on an object's number being its place in this list plus one, so
  // inserting or reordering entries means renumbering them.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 420 420] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${drawing.length} >>\nstream\n${drawing}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ]
  let text = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // The closing table needs byte offsets. Counting characters gives them only while the text is
    // ASCII; the first object lies at 9, right after the header line.
    const place = text.length
    text += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const start = text.length
  const size = objects.length + 1
  text += `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${start}\n%%EOF`
  return btoa(text)
}
