import { record, string, unknown } from 'valibot'
import { apiRoot, nothingIfAbsent } from '#device'
import type { ConfigurationIdentifiers } from '#native'
import { type DocumentContract, deepMerge, documentContract, isRecord, packageVersion, readDocument } from '#shared'
import { createFlowLogger } from '../reporters/flow-logger.ts'

const log = createFlowLogger('domain-loader')

/** What running experiments change, by domain name. */
const experimentStores = new Map<string, unknown>()

/** The contexts of running experiments, for the records of whoever reports while they run. */
export const experimentContexts: Record<string, unknown> = {}

/** Learns which experiments run. Domains that were loaded before it are without them. */
export async function loadThirdPartyConfiguration(): Promise<void> {
  try {
    const stores = await apiRoot.api.thirdPartyConfiguration.getStores()
    for (const [domainName, { store, context }] of Object.entries(stores)) {
      experimentStores.set(domainName, store)
      experimentContexts[`ConfigurationExperiment_${domainName}`] = context
    }
  } catch {
    log.logError('Firebase A / B Testing is enabled but firebase project files are missing')
  }
}

/**
 * Loads what a flow shows and decides by: the document for these identifiers, most specific last (`{ device: [os, make,
 * model] }`). Given a document's contract, the answer is checked and typed; given a bare name, it is as it comes. Every
 * call answers a copy of its own.
 */
export function loadDomainConfiguration<Document>(
  document: DocumentContract<Document>,
  identifiers?: ConfigurationIdentifiers,
  domainVersion?: string,
): Promise<Document>
export function loadDomainConfiguration(
  domainName: string,
  identifiers?: ConfigurationIdentifiers,
  domainVersion?: string,
): Promise<Record<string, unknown>>
export async function loadDomainConfiguration(
  domain: string | DocumentContract<unknown>,
  identifiers?: ConfigurationIdentifiers,
  domainVersion?: string,
): Promise<unknown> {
  const contract = typeof domain === 'string' ? documentContract(domain, record(string(), unknown())) : domain
  const domainName = contract.name
  log.log(`loading domain ${domainName}, %j`, identifiers)
  const document = await apiRoot.api.configuration
    .fetchStore(domainName, { ...identifiers }, domainVersion || packageVersion)
    .promise()
    .catch(nothingIfAbsent)
  log.log(`loaded domain ${domainName}`)

  const experiment = experimentStores.get(domainName)
  if (experiment) log.log(`found third party configuration domain ${domainName}, merging`)
  return readDocument(contract, deepMerge(document, experiment))
}

/** Loads a domain that is a list of entries, down to the given depth. */
export async function loadDomainSubtree(
  domainName: string,
  identifiers: ConfigurationIdentifiers,
  depth: number,
): Promise<unknown> {
  log.log(`loading subtree ${domainName}, %j`, identifiers)
  const subtree = await apiRoot.api.configuration.fetchStoreSubtree(domainName, { ...identifiers }, '', depth).promise()
  log.log(`loaded subtree ${domainName}`)
  if (Array.isArray(subtree)) return subtree

  log.log(`malformed domain ${domainName}, fixing data`)
  return isRecord(subtree) && Array.isArray(subtree.data) ? subtree.data : subtree
}
