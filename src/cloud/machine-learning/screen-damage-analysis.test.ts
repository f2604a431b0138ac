import { zlibSync } from 'fflate'
import { expect, test, vi } from 'vitest'
import { requestScreenDamageAnalysis } from './screen-damage-analysis.ts'

const signature = [137, 80, 78, 71, 13, 10, 26, 10]

function chunk(type: string, data: ArrayLike<number> = []): number[] {
  const { length } = data
  return [0, 0, length >> 8, length & 255, ...Buffer.from(type), ...Array.from(data), 0, 0, 0, 0]
}

const header = (width: number, height: number, ...kind: number[]) =>
  chunk('IHDR', [0, 0, width >> 8, width & 255, 0, 0, height >> 8, height & 255, ...kind])
const palette = chunk('PLTE', [0, 0, 0, 255, 0, 0])
const rows = [0, 0, 1, 2, 0, 3, 4, 5]
const data = zlibSync(Uint8Array.from(rows))
const kind = [8, 3, 0, 0, 0]
const end = chunk('IEND')

/** What the analysis makes of an answer with such a picture. */
async function analyze(...picture: number[][]) {
  const classifiedImagePngBase64 = Buffer.from(picture.flat()).toString('base64')
  const ask = vi.fn(async () => Response.json({ status: 'OK', storedFileId: 'kept', classifiedImagePngBase64 }))
  vi.stubGlobal('fetch', ask)
  const input = { imageId: 'test', imageBuffer: Uint8Array.of(1, 2), storeImage: false, loggingContext: { a: 'b' } }
  const result = await requestScreenDamageAnalysis(input, 'https://cloud.example/analyze', 'mine')
  return { result, request: (ask.mock.calls as unknown as [string, RequestInit][])[0]?.[1] }
}

test('the picture goes to the service as a form, and comes back as a mask', async () => {
  const { result, request } = await analyze(signature, header(3, 2, ...kind), palette, chunk('IDAT', data), end)
  expect(result).toMatchObject({ storedFileId: 'kept', classMask: { width: 3, height: 2 } })
  expect([...(result.classMask?.mask ?? [])]).toEqual([0, 1, 2, 3, 4, 5])

  const form = request?.body as FormData
  expect(request).toMatchObject({ credentials: 'omit', headers: { Authorization: 'Bearer mine' } })
  expect([...form.keys()]).toEqual(['imageId', 'imageBuffer', 'storeImage', 'loggingContext'])
  expect([form.get('imageId'), form.get('storeImage'), form.get('loggingContext')]).toEqual([
    '"test"',
    'false',
    '{"a":"b"}',
  ])
  expect(form.get('imageBuffer')).toMatchObject({ name: 'file', type: 'image/jpeg', size: 2 })
})

test('a mask may come in pieces, and no picture gives none', async () => {
  const pieces = [chunk('IDAT', data.subarray(0, 4)), chunk('IDAT', data.subarray(4))]
  const { result } = await analyze(signature, header(3, 2, ...kind), palette, ...pieces, end)
  expect([...(result.classMask?.mask ?? [])]).toEqual([0, 1, 2, 3, 4, 5])
  expect((await analyze()).result).not.toHaveProperty('classMask')
})

const content = chunk('IDAT', data)
const filtered = chunk('IDAT', zlibSync(Uint8Array.from([1, ...rows.slice(1)])))
test.each([
  ['Invalid PNG signature', [header(3, 2, ...kind)]],
  ['Unsupported IHDR parameters', [signature, header(3, 2, 8, 0, 0, 0, 0)]],
  ['Unsupported IHDR parameters', [signature, header(3, 2, 4, 3, 0, 0, 0)]],
  ['Unsupported IHDR parameters', [signature, header(3, 2, 8, 3, 0, 0, 1)]],
  ['too large', [signature, header(9000, 9000, ...kind), palette, content, end]],
  ['Expected PLTE chunk', [signature, header(3, 2, ...kind), content, end]],
  ['Unsupported filter type', [signature, header(3, 2, ...kind), palette, filtered, end]],
  ['another size', [signature, header(3, 3, ...kind), palette, content, end]],
  ['another size', [signature, header(3, 1, ...kind), palette, content, end]],
  ['Invalid IEND size (non zero)', [signature, header(3, 2, ...kind), palette, content, chunk('tEXt', [1]), end]],
  ['Unexpected data after IEND', [signature, header(3, 2, ...kind), palette, content, end, [1]]],
])('refuses a picture: %s', async (reason, picture) => {
  await expect(analyze(...picture)).rejects.toThrow(reason)
})
