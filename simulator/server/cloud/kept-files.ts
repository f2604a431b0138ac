import { basename } from 'node:path'
import { publicEndpoint } from './endpoint.ts'

/** The films that articles offer. */
export const films = filesEndpoint(
  import.meta.glob<string>('./content/*.webm', { eager: true, query: '?inline', import: 'default' }),
)

/** The icons of mails, which have no icon font. */
export const pictures = filesEndpoint(
  import.meta.glob<string>('./pictures/*.png', { eager: true, query: '?inline', import: 'default' }),
)

/** Serves files by their names. They come as addresses that hold them: "data:video/webm;base64,…". */
function filesEndpoint(addresses: Record<string, string>) {
  const files = new Map(Object.entries(addresses).map(([path, address]) => [basename(path), address]))
  return publicEndpoint(({ url = '' }, response) => {
    const [, type, content] = files.get(basename(url))?.match(/^data:(.*);base64,(.*)$/) ?? []
    if (!type || !content) return response.writeHead(404).end()
    response.setHeader('Content-Type', type)
    return response.end(Buffer.from(content, 'base64'))
  })
}
