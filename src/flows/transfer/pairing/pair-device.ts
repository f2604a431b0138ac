import { type Device, LinkType, type TransferLink } from '#device'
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
}

/** Links the two phones in the fastest way that both can. Answers nothing when the other phone does not answer over the link. */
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
  const { source, target, store, toolkit } = pair
  if (!(await maySearchNearby(pair))) return getLinkHandler(pair, LinkType.LAN)
  const stopTelling = openFullScreenPrompt(store, 'establishingWifiDirectConnection', toolkit)
  try {
    const supports = await Promise.all([source, target].map(phone => phone.api.transfer.supportsWifiDirect()))
    if (!supports.every(Boolean)) return await getLinkHandler(pair, LinkType.LAN)
    const progress = { update: (text: string) => log.log(text), done: () => {} }
    return await answering(await source.api.transfer.linkDeviceTroughWifiDirect(target, progress))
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

async function getLinkHandler({ source, target }: Pair, type: LinkType): Promise<TransferLink | undefined> {
  return answering(await source.api.transfer.linkDevice(target, type))
}

async function answering(link: TransferLink): Promise<TransferLink | undefined> {
  if (await link.ping()) return link
  link.close()
  return undefined
}
