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
  /** Closes the link, also one that has yet to answer. */
  signal: AbortSignal
}

/** Links the two phones in the fastest way that works. Answers nothing when the other phone does not answer over the link. */
export async function pairDevice(pair: Pair): Promise<TransferLink | undefined> {
  const { source, target, isHotspotSession } = pair
  const [from, to] = await Promise.all([getOs(source), getOs(target)])
  const isBothAndroid = from === 'android' && to === 'android'
  if (isBothAndroid && !isHotspotSession) return linkAndroids(pair)
  // A group of an earlier transfer would keep the Android from the network.
  if (from === 'ios' && to === 'android') {
    await source.api.transfer.control({ name: 'ignoreLivePhotosControl' }).catch(log.logError)
    await target.api.transfer.wifiDirectCreateDestroyGroup(false)
  } else if (from === 'android' && to === 'ios') await source.api.transfer.wifiDirectCreateDestroyGroup(false)
  return getLinkHandler(pair, isHotspotSession ? LinkType.Hotspot : LinkType.LAN)
}

async function linkAndroids(pair: Pair): Promise<TransferLink | undefined> {
  const link = (await maySearchNearby(pair)) && (await linkDirectly(pair))
  return link || getLinkHandler(pair, LinkType.LAN)
}

/** Links them over Wi-Fi Direct, if they can and get through to each other that way. */
async function linkDirectly({ source, target, store, toolkit, signal }: Pair) {
  const phones = [source.api.transfer, target.api.transfer]
  const stopTelling = openFullScreenPrompt(store, 'establishingWifiDirectConnection', toolkit)
  try {
    const supports = await Promise.all(phones.map(phone => phone.supportsWifiDirect()))
    if (!supports.every(Boolean)) return undefined
    const progress = { update: (text: string) => log.log(text), done: () => {} }
    const linking = source.api.transfer.linkDeviceTroughWifiDirect(target, progress)
    const link = await linking.then(link => answering(link, signal)).catch(log.logError)
    // A group would keep its phone from the network.
    if (!link) await Promise.all(phones.map(phone => phone.wifiDirectCreateDestroyGroup(false)))
    return link
  } finally {
    stopTelling()
  }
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
  return answering(await source.api.transfer.linkDevice(target, type), signal)
}

async function answering(link: TransferLink, signal: AbortSignal): Promise<TransferLink | undefined> {
  whenAborted(signal, () => link.close())
  if (await link.ping()) return link
  link.close()
  return undefined
}
