import type { IncomingMessage } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { crc32, deflateSync } from 'node:zlib'
import jpeg from 'jpeg-js'
import { CloudEndpoint } from './endpoint.ts'

/** The number of broken lines of a display. */
const brokenLines = 1
let pictures = 0

/** Finds the magenta lines that a broken display has, as the simulated phone shows them in a mirror. */
export const screenDamage = new CloudEndpoint(async (request, response) => {
  const picture = await readPicture(request)
  if (!picture) return response.writeHead(400).end()
  pictures += 1
  response.setHeader('Content-Type', 'application/json')
  response.end(
    JSON.stringify({
      status: 'OK',
      storedFileId: `picture-${pictures}`,
      storedOutputFileId: `picture-${pictures}-judged`,
      classifiedImagePngBase64: classify(picture).toString('base64'),
    }),
  )
})

type Picture = ReturnType<typeof jpeg.decode>

async function readPicture(request: IncomingMessage): Promise<Picture | undefined> {
  try {
    const headers = { 'Content-Type': request.headers['content-type'] ?? '' }
    const form = await new Response(new Uint8Array(await buffer(request)), { headers }).formData()
    const file = form.get('imageBuffer')
    return file instanceof Blob ? jpeg.decode(new Uint8Array(await file.arrayBuffer())) : undefined
  } catch {
    return undefined
  }
}

function classify({ width, height, data }: Picture): Buffer {
  const rows = Buffer.alloc((width + 1) * height)
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const [red = 0, green = 0, blue = 0] = data.subarray((y * width + x) * 4)
      if (red - green > 70 && blue - green > 70) rows[y * (width + 1) + 1 + x] = brokenLines
    }
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  header.set([8, 3], 8)
  return Buffer.concat([
    Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from([0, 0, 0, 255, 0, 0])),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

function chunk(type: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(type), data])
  const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  sum.writeUInt32BE(crc32(content))
  return Buffer.concat([length, content, sum])
}
