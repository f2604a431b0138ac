import { publicEndpoint } from './endpoint.ts'
import widget from './stores/widget.js?raw'

/** Draws the carrier's stores on a map and in a list, as a service of others would. It knows any map, and two stores. */
export const storeMap = publicEndpoint((request, response) => {
  if (!/^\/[^/]+\/api\/v1\/js\/[\w-]+\.js$/.test(request.url ?? '')) return response.writeHead(404).end()
  response.setHeader('Content-Type', 'text/javascript; charset=utf-8')
  response.end(widget)
})
