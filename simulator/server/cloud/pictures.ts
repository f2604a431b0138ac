import { basename } from 'node:path'
import { publicEndpoint } from './endpoint.ts'

const inlined = import.meta.glob<string>('./pictures/*.png', { eager: true, query: '?inline', import: 'default' })

/** The icons of mails, which have no icon font, by file name. */
const known = new Map(
  Object.entries(inlined).map(([path, picture]) => [
    basename(path),
    Buffer.from(picture.split(',')[1] ?? '', 'base64'),
  ]),
)

export const pictures = publicEndpoint(({ url = '' }, response) => {
  const picture = known.get(basename(url))
  if (!picture) return response.writeHead(404).end()
  response.setHeader('Content-Type', 'image/png')
  return response.end(picture)
})
