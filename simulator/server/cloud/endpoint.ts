import type { IncomingMessage, ServerResponse } from 'node:http'
import { text } from 'node:stream/consumers'
import { gzipSync } from 'node:zlib'
import { buildSchema, type GraphQLSchema, graphql } from 'graphql'

/** One address of the stand-in cloud. Unless it is public, it serves whoever has a token or a key. */
export class CloudEndpoint {
  constructor(
    readonly answer: (request: IncomingMessage, response: ServerResponse) => unknown,
    readonly schema?: GraphQLSchema,
    readonly isPublic = false,
  ) {}
}

/** An endpoint for people's browsers, such as a page that shows what was sent, or a picture. */
export function publicEndpoint(answer: CloudEndpoint['answer']): CloudEndpoint {
  return new CloudEndpoint(answer, undefined, true)
}

/** What answers each field of a schema's queries and mutations: it gets the field's arguments and who asks. */
type Answers = Record<string, (data: never, caller: Caller) => unknown>

export interface Caller {
  /** All phones with the same token belong to one account. */
  account: string
}

export function callerOf({ headers }: IncomingMessage): Caller {
  return { account: headers.authorization?.replace('Bearer ', '') ?? '' }
}

/** An endpoint that answers GraphQL. Every field of its queries and mutations needs an answer. */
export function cloudEndpoint(definition: string, rootValue: Answers): CloudEndpoint {
  const schema = buildSchema(definition)
  const fields = [schema.getQueryType(), schema.getMutationType()].flatMap(type => Object.keys(type?.getFields() ?? {}))
  const unanswered = fields.filter(name => !rootValue[name])
  if (unanswered.length > 0) throw new Error(`The stand-in cloud has no answer to ${unanswered}`)
  return new CloudEndpoint(async (request, response) => {
    const asked = (await readJson(request)) as { query?: string; variables?: Record<string, unknown> } | undefined
    if (!asked?.query) return response.writeHead(400).end()
    const { query: source, variables: variableValues } = asked
    const answer = await graphql({ schema, rootValue, source, variableValues, contextValue: callerOf(request) })
    response.setHeader('Content-Type', 'application/json; charset=utf-8')
    const body = JSON.stringify(answer)
    if (!/\bgzip\b/.test(String(request.headers['accept-encoding']))) return response.end(body)
    response.setHeader('Content-Encoding', 'gzip')
    response.end(gzipSync(body))
  }, schema)
}

/** The request's body; nothing where it is no JSON text. */
export async function readJson(request: IncomingMessage): Promise<unknown> {
  try {
    return JSON.parse(await text(request))
  } catch {
    return undefined
  }
}
