import type { IncomingMessage } from 'node:http'
import { text } from 'node:stream/consumers'
import { graphql } from 'graphql'
import { cloudEndpoints } from './cloud/endpoints.ts'
import type { SimulatorServer } from './index.ts'

/** The maker's cloud services, each under the name of its endpoint. They serve whoever has a token or a key. */
export function cloud({ middlewares }: SimulatorServer): void {
  middlewares.use('/cloud', async (request, response, next) => {
    const endpoint = cloudEndpoints[request.url?.slice(1) ?? '']
    if (!endpoint || request.method !== 'POST') return next()
    if (!request.headers.authorization && !request.headers['x-api-key']) return response.writeHead(401).end()
    const asked = await readJson(request)
    if (!asked?.query) return response.writeHead(400).end()
    const { schema, answers: rootValue } = endpoint
    const answer = await graphql({ schema, rootValue, source: asked.query, variableValues: asked.variables })
    response.setHeader('Content-Type', 'application/json; charset=utf-8')
    response.end(JSON.stringify(answer))
  })
}

async function readJson(
  request: IncomingMessage,
): Promise<{ query?: string; variables?: Record<string, unknown> } | undefined> {
  try {
    return JSON.parse(await text(request))
  } catch {
    return undefined
  }
}
