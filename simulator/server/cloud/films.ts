/*
 * Serves the bundled WebM films from memory, decoded once from the base64 part of their data URLs.
 */
import { basename } from 'node:path'
import { publicEndpoint } from './endpoint.ts'

const inlined = import.meta.glob<string>('./content/*.webm', { eager: true, query: '?inline', import: 'default' })

/** The films that articles offer, by file name. */
const known = new Map(
  Object.entries(inlined).map(([path, film]) => [basename(path), Buffer.from(film.split(',')[1] ?? '', 'base64')]),
)

export const films = publicEndpoint(({ url = '' }, response) => {
  // Directories in the address don't count, only its last part.
  const film = known.get(basename(url))
  if (!film) return response.writeHead(404).end()
  response.setHeader('Content-Type', 'video/webm')
  return response.end(film)
})
