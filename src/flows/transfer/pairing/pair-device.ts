import { type Device, LinkType, type TransferLink } from '#device'
import { whenAborted } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { createFlowLogger, openFullScreenPrompt } from '../../toolkit/index.ts'
import type { TransferStore } from '../content/transfer-document.ts'
import type { TransferPermissionHelper } from '../relay/transfer-permissions.ts'
import { getOs } from './pairing-utils.ts'

const log = createFlowLogger('transfer:pairing')

interface Pair {
  source: Device
  target: Device
  /** They share no network, so that the target has to open one. */
  isHotspotSession: boolean
  store: TransferStore
  permissions: TransferPermissionHelper
  toolkit: JourneyToolkit
  /** Closes the link, also one that has yet to answer, and leaves nothing behind of an attempt. */
  signal: AbortSignal
}

/** Links the two phones in the fastest way that works. Answers nothing when the other phone does not answer over the link. */
export async function pairDevice(pair: Pair): Promise<TransferLink | undefined> {
  const { source, target, isHotspotSession, signal } = pair
  const systems = await unlessCalledOff(signal, Promise.all([getOs(source), getOs(target)]))
  if (!systems) return undefined
  const isBothAndroid = systems.every(system => system === 'android')
  if (isBothAndroid && !isHotspotSession) return linkAndroids(pair)
  return unlessCalledOff(signal, linkOthers(pair, systems))
}

async function linkOthers(pair: Pair, [from, to]: string[]): Promise<TransferLink | undefined> {
  const { source, target, isHotspotSession } = pair
  // A group of an earlier transfer would keep the Android from the network.
  if (from === 'ios' && to === 'android') {
    await source.api.transfer.control({ name: 'ignoreLivePhotosControl' }).catch(log.logError)
    await target.api.transfer.wifiDirectCreateDestroyGroup(false)
  } else if (from === 'android' && to === 'ios') await source.api.transfer.wifiDirectCreateDestroyGroup(false)
  return getLinkHandler(pair, isHotspotSession ? LinkType.Hotspot : LinkType.LAN)
}

async function linkAndroids(pair: Pair): Promise<TransferLink | undefined> {
  const { signal } = pair
  const link = (await unlessCalledOff(signal, maySearchNearby(pair))) && (await linkDirectly(pair))
  return link || unlessCalledOff(signal, getLinkHandler(pair, LinkType.LAN))
}

/** Links them over Wi-Fi Direct, if they can and get through to each other that way. */
async function linkDirectly({ source, target, store, toolkit, signal }: Pair) {
  const phones = [source.api.transfer, target.api.transfer]
  const stopTelling = openFullScreenPrompt(store, 'establishingWifiDirectConnection', toolkit)
  whenAborted(signal, stopTelling)
  try {
    const supports = await unlessCalledOff(signal, Promise.all(phones.map(phone => phone.supportsWifiDirect())))
    if (!supports?.every(Boolean)) return undefined
    const progress = { update: (text: string) => log.log(text), done: () => {} }
    const linking = source.api.transfer.linkDeviceTroughWifiDirect(target, progress, signal)
    const answer = linking.then(link => answering(link, signal)).catch(log.logError)
    const link = await unlessCalledOff(signal, answer)
    // A group would keep its phone from the network, and from the next attempt.
    if (!link) await Promise.all(phones.map(phone => phone.wifiDirectCreateDestroyGroup(false, signal)))
    return link
  } finally {
    stopTelling()
  }
}

/** What the work gives, or nothing at once when the signal aborts. */
function unlessCalledOff<Value>(signal: AbortSignal, work: Promise<Value>): Promise<Value | undefined> {
  return Promise.race([work, new Promise<undefined>(resolve => whenAborted(signal, () => resolve(undefined)))])
}

/** Whether both phones may look for phones nearby; those that were not asked yet are. */
async function maySearchNearby({ source, target, store, permissions }: Pair): Promise<boolean> {
  const wanted = store.requiredPermissions.wifiDirect
  const [first] = wanted
  if (!first) return true
  const [sourceMay, targetMay] = await Promise.all(
    [source, target].map(phone => phone.api.transfer.gotWifiDirectPermission()),
  )
  if (!sourceMay && !(await permissions.generalPermissionRequest(wanted))) return false
  return targetMay || permissions.requestSpecificPermission(target, first).catch(() => false)
}

async function getLinkHandler({ source, target, signal }: Pair, type: LinkType): Promise<TransferLink | undefined> {
  if (signal.aborted) return undefined
  return answering(await source.api.transfer.linkDevice(target, type), signal)
}

async function answering(link: TransferLink, signal: AbortSignal): Promise<TransferLink | undefined> {
  whenAborted(signal, () => link.close())
  if (await link.ping()) return link
  link.close()
  return undefined
}
