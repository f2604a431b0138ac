import type { ClientSet, LinkDetails } from '#native'
import { type DebugLog, generateGuid, unlessAborted, whenAborted, within } from '#shared'
import type { TransferKit } from './transfer-kit.ts'

const pairingAttempts = 2
/** How long the target may take to find the source and to tell how it is reached, and then the source to get ready. */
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
  signal: AbortSignal
}

/**
 * Brings two phones into one Wi-Fi Direct group: the source broadcasts a service, and the target looks for it and joins.
 * Gives the details of the target's link, or nothing when the phones did not find each other. Once the signal has aborted, it only
 * ends its broadcast.
 */
export async function pairOverWifiDirect(pairing: Pairing): Promise<LinkDetails | undefined> {
  const { source, sourceClient, target, progress, log, signal } = pairing
  const until = <Answer>(answer: Promise<Answer>) => unlessAborted(signal, answer)
  const groups = await until(groupNames(pairing))
  if (isShared(groups)) {
    log('devices paired already %s', groups.source)
    progress.update('Wi-Fi Direct:devices paired')
    return target.getWifiDirectLinkDetails(signal).catch(() => undefined)
  }

  if (groups.source) await until(source.wifiDirectCreateDestroyGroup(false, signal))
  progress.update('Wi-Fi Direct:initializing')
  const endBroadcast = () => sourceClient.createWifiDirectService('').promise()
  const forget = whenAborted(signal, () => void endBroadcast().catch(error => log('%s', error)))
  let details: LinkDetails | undefined
  for (let attempt = 0; attempt < pairingAttempts && !details; attempt += 1) {
    const sourceReady = source.control({ name: 'wifiDirectSetNetworkStateListener' }).catch(error => log('%s', error))
    const service = generateGuid()
    log('[WifiDirect] createWifiDirectService  source device serviceName:%s', short(service))
    progress.update(`Wi-Fi Direct:broadcasting source device ${short(service)}`)
    const broadcast = sourceClient.createWifiDirectService(service).promise()
    const isBroadcast = await until(broadcast.catch(() => false))
    if (!isBroadcast) {
      forget()
      log('[WifiDirect] creating service failed')
      return undefined
    }

    if (groups.target) await until(target.wifiDirectCreateDestroyGroup(false, signal))
    details = await until(findService(pairing, service))
    if (details) await until(within(detailsTime, sourceReady))
  }
  forget()
  progress.done(true)
  await until(endBroadcast())
  if (!details || isShared(await until(groupNames(pairing)))) return details

  log('devices not paired removing groups')
  await Promise.all([source, target].map(phone => phone.wifiDirectCreateDestroyGroup(false, signal)))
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

async function groupNames({ source, target, log, signal }: Pairing) {
  const asked = [source, target].map(phone => phone.getWifiDirectGroup(signal))
  const [ofSource = '', ofTarget = ''] = await Promise.all(asked)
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
