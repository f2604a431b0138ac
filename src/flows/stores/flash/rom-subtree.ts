import { apiRoot } from '#device'
import { isRecord } from '#shared'
import {
  configurationDomainNames,
  createFlowLogger,
  type DeviceStoreRecord,
  loadDomainSubtree,
} from '../../toolkit/index.ts'
import type { FlashRomMetadata } from './flash-document.ts'

export const log = createFlowLogger('flash:rom selection')

type HostIdentifiers = Record<string, string[]>

/** The systems for some devices, of an account or one of its environments. */
export interface RomSubtreeEntry {
  identifiers: HostIdentifiers
  data: { metadata?: Record<string, FlashRomMetadata> }
}

/** The systems for phones of this make: those of the store's environment, or else of the closest account above it. */
export async function getRomsSubtree(
  { os, make }: Pick<DeviceStoreRecord, 'os' | 'make'>,
  { account = [], environment = [] }: HostIdentifiers,
): Promise<RomSubtreeEntry[]> {
  const [first] = account
  if (!first) {
    log.log('(getRomsSubtree): returned [] - empty identifiers')
    return []
  }
  const device = [os, make].map(fact => fact.toLowerCase())
  const load = async (identifiers: HostIdentifiers) =>
    ((await loadDomainSubtree(configurationDomainNames.roms, identifiers, depth)) as unknown[]).filter(isEntry)
  const [ofAccount, ofEnvironment] = await Promise.all([
    load({ device, account: [first] }),
    environment.length > 0 ? load({ device, account: [first], environment }) : [],
  ])
  const closest = (entries: RomSubtreeEntry[], others: HostIdentifiers) => {
    for (let length = account.length; length > 0; length -= 1) {
      const wanted = JSON.stringify({ account: account.slice(0, length), ...others })
      const matching = entries.filter(({ identifiers: { device: _, ...own } }) => JSON.stringify(own) === wanted)
      if (matching.length > 0) return matching
    }
    return undefined
  }
  return closest(ofEnvironment, { environment }) ?? closest(ofAccount, {}) ?? []
}

/** Down to each model of the make. */
const depth = 10

function isEntry(entry: unknown): entry is RomSubtreeEntry {
  return isRecord(entry) && isRecord(entry.identifiers) && isRecord(entry.data)
}

export const readHostIdentifiers = () => apiRoot.api.host.getIdentifiers().promise() as Promise<HostIdentifiers>
