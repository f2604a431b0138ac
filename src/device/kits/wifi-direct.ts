import type { ClientSet, LinkDetails } from '#native'
import { type DebugLog, generateGuid, within } from '#shared'
import type { TransferKit } from './transfer-kit.ts'

const pairingAttempts = 2
/** How long the target may take to find the source and to tell how it is reached. */
const detailsTime = 30_000

/** Hears how the pairing of two phones goes on. */
export interface PairingProgress {
  update(text: string): void
  done(finished: boolean): void
}

interface Pairing {
  source: TransferKit
  sourceClient: ClientSet['transfer']
  target: TransferKit
  progress: PairingProgress
  log: DebugLog
}

/**
 * Brings two phones into one Wi-Fi Direct group: the source broadcasts a service, and the target looks for it and joins.
 * Gives the details of the target's link, or nothing when the phones did not find each other.
 */
export async function pairOverWifiDirect(pairing: Pairing): Promise<LinkDetails | undefined> {
  const { source, sourceClient, target, progress, log } = pairing
  const groups = await groupNames(pairing)
  if (isShared(groups)) {
    log('devices paired already %s', groups.source)
    progress.update('Wi-Fi Direct:devices paired')
    return target.getWifiDirectLinkDetails().catch(() => undefined)
  }

  if (groups.source) await source.wifiDirectCreateDestroyGroup(false)
  progress.update('Wi-Fi Direct:initializing')
  let details: LinkDetails | undefined
  for (let attempt = 0; attempt < pairingAttempts && !details; attempt += 1) {
    const sourceReady = source.control({ name: 'wifiDirectSetNetworkStateListener' }).catch(error => log('%s', error))
    const service = generateGuid()
    log('[WifiDirect] createWifiDirectService  source device serviceName:%s', short(service))
    progress.update(`Wi-Fi Direct:broadcasting source device ${short(service)}`)
    const broadcast = sourceClient.createWifiDirectService(service).promise()
    const isBroadcast = await broadcast.catch(() => false)
    if (!isBroadcast) {
      log('[WifiDirect] creating service failed')
      return undefined
    }

    if (groups.target) await target.wifiDirectCreateDestroyGroup(false)
    details = await findService(pairing, service)
    if (details) await sourceReady
  }
  progress.done(true)
  await sourceClient.createWifiDirectService('').promise()
  if (!details || isShared(await groupNames(pairing))) return details

  log('devices not paired removing groups')
  await Promise.all([source.wifiDirectCreateDestroyGroup(false), target.wifiDirectCreateDestroyGroup(false)])
  return undefined
}

/** Has the target look for the source's service and join it. */
async function findService({ target, progress, log }: Pairing, service: string): Promise<LinkDetails | undefined> {
  progress.update(`Wi-Fi Direct:searching peer ${short(service)}`)
  const search = target.wifiDirectCreateConnectToPeer(service)
  search.serviceRequested(() => progress.update('Wi-Fi Direct:Service requested'))
  search.serviceFound(found => {
    if (found === service) progress.update('Wi-Fi Direct:Service found, connecting...')
    else progress.update(`Wi-Fi Direct:Service found ${short(String(found))}`)
  })
  search.peerFound(() => progress.update('Wi-Fi Direct:Discovering Services'))
  search.address(() => progress.update('Wi-Fi Direct:Connected to network'))
  search.connect(() => progress.update('Wi-Fi Direct: Connecting'))
  search.tap(({ name }) => log('[WifiDirect] WifiDirectLinkDetailsEmitter:%s', name))
  log('[WifiDirect] waiting for details')
  return within(detailsTime, search.promise()).catch(() => undefined)
}

async function groupNames({ source, target, log }: Pairing) {
  const [ofSource, ofTarget] = await Promise.all([source.getWifiDirectGroup(), target.getWifiDirectGroup()])
  log('sourceGroupName %s targetGroupName %s', ofSource, ofTarget)
  return { source: ofSource, target: ofTarget }
}

function isShared(groups: { source: string; target: string }): boolean {
  return groups.source !== '' && groups.source === groups.target
}

/** Enough of an identifier to tell it from others. */
function short(identifier: string): string {
  return identifier.slice(0, 4)
}
