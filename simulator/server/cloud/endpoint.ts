import { buildSchema, type GraphQLSchema } from 'graphql'

/** One GraphQL endpoint of the stand-in cloud. */
export interface CloudEndpoint {
  schema: GraphQLSchema
  /** What answers each field of the schema's queries and mutations, given the field's arguments. */
  answers: Record<string, (data: never) => unknown>
}

export function cloudEndpoint(schema: string, answers: CloudEndpoint['answers']): CloudEndpoint {
  return { schema: buildSchema(schema), answers }
}
