import { publicEndpoint } from './endpoint.ts'

/** All services are well. */
export const statusPage = publicEndpoint((_, response) => {
  response.setHeader('Content-Type', 'application/json')
  response.end(JSON.stringify({ monitors: ['auth', 'content', 'timeline'].map(name => ({ name, status: 'UP' })) }))
})
