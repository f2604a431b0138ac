import { type DocumentContract, DocumentError, readDocument } from '#shared'
import { loadDomainConfiguration } from './domain-configuration.ts'

/** A journey that a deployment does not have has no document either: then it is as if the document were empty. */
export async function loadIfThere<Document>(contract: DocumentContract<Document>): Promise<Document> {
  return (await loadDomainConfiguration(contract).catch(nothingIfMissing)) ?? readDocument(contract, {})
}

/** For whoever can do without a document. One that can't be read is still an error. */
export function nothingIfMissing(error: unknown): undefined {
  if (!(error instanceof DocumentError) || error.member) throw error
}
