/*
 * Sorts the flat catalogue into a tree of system, make and model, and cuts that tree down to the
 * devices that a repair list or a trade-in document names. Both steps identify a device by its
 * three identifiers and insert it through add, and both skip incomplete ones, so a leaf always has
 * all three keys. Restricting makes a new tree that shares its leaves with the old one. With
 * nothing to restrict by, the given tree itself is returned.
 */
import { isRecord } from '#shared'
import { createFlowLogger } from '../../toolkit/index.ts'
import type { VirtualDeviceOptions } from './virtual-device-config.ts'

const log = createFlowLogger('virtualDevice')

interface KnownModel {
  friendlyName: string
  /** The sizes of storage that it was made with, in GB. */
  capacities: number[]
}

/** Known models by system and make. */
export type DeviceModelTree = Record<string, Record<string, Record<string, KnownModel>>>

type Place = [os: string, make: string, model: string]

/**
 * Malformed entries give an empty list, which isWhole then refuses.
 */
function placeOf(entry: unknown): unknown[] {
  const { device } = isRecord(entry) && isRecord(entry.identifiers) ? entry.identifiers : {}
  return Array.isArray(device) ? device : []
}

/**
 * Needs exactly three non-empty strings: ['android', 'acme'] is not a place.
 */
const isWhole = (place: unknown[]): place is Place =>
  place.length === 3 && place.every(part => part && typeof part === 'string')

/** The catalogue's devices as lists to choose from. The first of two entries for one model counts. */
export function buildModelTree(catalogue: unknown, options: VirtualDeviceOptions = {}): DeviceModelTree {
  const tree: DeviceModelTree = {}
  for (const entry of Array.isArray(catalogue) ? catalogue : []) {
    const place = placeOf(entry)
    if (!isWhole(place)) continue
    const [os, make, model] = place
    const friendlyName = nameOf(entry.data, place, options)
    // Makes are compared exactly, including case.
    if (!friendlyName || (options.makesList && !options.makesList.includes(make))) continue
    if (!tree[os]?.[make]?.[model]) add(tree, place, { friendlyName, capacities: capacitiesOf(entry.data) })
  }
  return tree
}

function nameOf(data: unknown, place: Place, { provider, hideModel }: VirtualDeviceOptions): string | undefined {
  if (!isRecord(data) || !data.friendlyName) return undefined
  const { friendlyName, providerMappingModel: names } = data
  if (provider?.useProviderModel && provider.name) {
    const name = isRecord(names) ? names[provider.name] : undefined
    if (name) return String(name)
    log.logError(`provide model not available for ${place.join(',')}`)
    // Without the provider's own name the model is left out if that name is mandatory. Otherwise
    // it goes by its general name, without the code.
    if (provider.forceProviderModel) return undefined
    return String(friendlyName)
  }
  // "Phone 5" with the code "p5" is shown as "Phone 5 (p5)", unless hideModel is set.
  return hideModel ? String(friendlyName) : `${friendlyName} (${place[2]})`
}

function capacitiesOf(data: unknown): number[] {
  const variants = isRecord(data) && Array.isArray(data.subModelMapping) ? data.subModelMapping : []
  // The empty list makes flatMap drop sizes that are missing, zero or not a number, while "128"
  // becomes 128.
  return variants.flatMap(variant => (isRecord(variant) ? Number(variant.capacityGB) || [] : []))
}

/** Leaves of the tree what a repair or a trade-in takes. */
export function restrictModelTree(tree: DeviceModelTree, repairList?: unknown, tradeIn?: unknown): DeviceModelTree {
  // The repair list comes first, and the trade-in is looked at only without one. An empty list
  // still restricts and leaves an empty tree.
  if (Array.isArray(repairList)) return pick(tree, repairList.map(placeOf))
  const { devices } = isRecord(tradeIn) ? tradeIn : {}
  if (!Array.isArray(devices)) return tree
  const places = devices.map(entry => {
    const { os, make, model } = isRecord(entry) && isRecord(entry.device) ? entry.device : {}
    return [os, make, model]
  })
  return pick(tree, places)
}

function pick(tree: DeviceModelTree, places: unknown[][]): DeviceModelTree {
  const picked: DeviceModelTree = {}
  for (const place of places) {
    // A faulty or unknown place is logged and skipped, so that one wrong entry does not cost the
    // whole list.
    if (!isWhole(place)) {
      log.logError(`invalid config in repair domain ${place.join(',')}`)
      continue
    }
    const [os, make, model] = place
    const known = tree[os]?.[make]?.[model]
    if (known) add(picked, place, known)
    else log.logError(`device with identifiers ${place.join(',')} does not exists`)
  }
  return picked
}

function add(tree: DeviceModelTree, [os, make, model]: Place, entry: KnownModel): void {
  // Copies the levels above the model instead of changing them. Spreading a missing level adds
  // nothing, so new systems and makes need no preparation, and models already there are kept.
  tree[os] = { ...tree[os], [make]: { ...tree[os]?.[make], [model]: entry } }
}
