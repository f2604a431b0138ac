import { type DocumentContract, DocumentError, readDocument } from '#shared'
import { loadDomainConfiguration } from './domain-configuration.ts'

/** A journey that a deployment does not have has no document either: then it is as if the document were empty. */
export async function loadIfThere<Document>(contract: DocumentContract<Document>): Promise<Document> {
  try {
    return await loadDomainConfiguration(contract)
  } catch (error) {
    if (error instanceof DocumentError && !error.member) return readDocument(contract, {})
    throw error
  }
}
