import { type GenericSchema, getDotPath, safeParse } from 'valibot'
import { deepMerge } from './deep-merge.ts'

/** A configuration document's name and form. The type of what code reads from it follows from the schema. */
export interface DocumentContract<Document> {
  name: string
  schema: GenericSchema<unknown, Document>
}

export function documentContract<Document>(
  name: string,
  schema: GenericSchema<unknown, Document>,
): DocumentContract<Document> {
  return { name, schema }
}

/** Says which configuration document can't be used, and which member of it is to blame. */
export class DocumentError extends Error {
  override name = 'DocumentError'

  constructor(
    readonly documentName: string,
    readonly member: string,
    problem: string,
  ) {
    super(`The configuration "${documentName}" can't be used: ${member ? `${member}: ` : ''}${problem}`)
  }
}

/**
 * Checks a document where it comes in and types it from there on. Members that the schema does not name stay, and absent
 * ones get the defaults that it gives.
 */
export function readDocument<Document>({ name, schema }: DocumentContract<Document>, document: unknown): Document {
  const { success, output, issues } = safeParse(schema, document)
  if (success) return deepMerge(output, document)
  const [issue] = issues
  throw new DocumentError(name, getDotPath(issue) ?? '', document ? issue.message : 'it is missing')
}
