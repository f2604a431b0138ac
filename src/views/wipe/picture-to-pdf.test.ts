/*
 * Builds a small document and follows its own pointers, from `startxref` to the table and from
 * there to each object.
 */
import { expect, test } from 'vitest'
import { pictureToPdf } from './picture-to-pdf.ts'

test('readers find every part of the document where its table says', async () => {
  const picture = new Uint8Array([0xff, 0xd8, 0, 200, 0xff, 0xd9])
  // Latin-1 makes one character of each byte, so places in the text are the byte offsets that the
  // table holds.
  const text = new TextDecoder('latin1').decode(await pictureToPdf(picture, 2, 3).arrayBuffer())
  const [, table] = /startxref\n(\d+)\n%%EOF/.exec(text) ?? []
  expect(text.slice(Number(table), Number(table) + 4)).toBe('xref')
  const places = [...text.matchAll(/^(\d{10}) 00000 n $/gm)].map(([, place]) => Number(place))
  // The table's first entry ends in "f" and is not matched, which leaves the five objects.
  expect(places).toHaveLength(5)
  for (const [index, place] of places.entries()) expect(text.slice(place)).toMatch(new RegExp(`^${index + 1} 0 obj\n`))
  expect(text).toContain(`/Length ${picture.length} >>\nstream\n`)
})
