import { LinkType } from '#device'
import { isRecord, sleep, TransferRole, whenAborted, within } from '#shared'
import { createFlowLogger, gatherDeviceDetails, openFullScreenPrompt, showPrompt } from '../../toolkit/index.ts'
import { hearFlow } from '../content/flow-events.ts'
import { createRelayHelper } from '../relay/relay-helper.ts'
import type { Pairing, PairingOutcome } from './pairing.ts'
import { pairingKind } from './pairing-inputs.ts'
import { followRoom, type SourceInfo, ssidOf } from './pairing-utils.ts'

const log = createFlowLogger('transfer:pairing')

/** In milliseconds: how long the relay may take for a room, and how soon it is asked again after a failure. */
const roomTime = 4000
const pause = 2000
/** How often the first code is tried for before the customer has to look after the connection. */
const firstTries = 3
/** How long the source may take to tell of itself. */
const sourceTime = 60_000

/** Shows the new phone's code until the old phone has found it, and opens the link for it. */
export async function pairAsTarget(pairing: Pairing, signal: AbortSignal): Promise<PairingOutcome> {
  const { toolkit, stages, store, device, reporter, inputs, choice, pairSignal } = pairing
  const { action, view, views } = toolkit
  const kind = pairingKind(choice)
  const back = stages.back(signal)
  /** Codes lead to this phone until the first of them was used. */
  const search = new AbortController()
  whenAborted(signal, () => search.abort())
  const relay = createRelayHelper(signal)
  /** The rooms that codes lead to, the latest last. */
  const rooms: AbortController[] = []

  const targetDetails = await action(gatherDeviceDetails(device))
  const code = ssidOf(targetDetails) && (await action(Promise.race([getPairingCode(firstTries), back])))
  if (code === 'back') return 'pairMethods'
  if (!code) {
    await showPrompt(store, 'connectToWiFiPrompt', toolkit)
    return 'roleSelection'
  }
  const page = view(0, views.PairingExecute, inputs.shownCode(choice, code))
  void refreshCode()
  const met = await action(Promise.race([relay.connection(), back, page.then(() => undefined)]))
  search.abort()
  if (met === 'back') return 'pairMethods'
  if (!met) {
    await showPrompt(store, 'connectToWiFiPrompt', toolkit)
    return 'roleSelection'
  }

  const hangUp = () => void relay.disconnect()
  whenAborted(pairSignal, hangUp)
  reporter.addPairingContext(met)
  whenAborted(signal, openFullScreenPrompt(store, 'establishingConnection', toolkit))
  const words = device.api.transfer.setSourceFlowEventListener()
  const sourceWords = hearFlow(words, ['sourceFlowListening', 'sourceAborted', 'gotProgress'], pairSignal)
  try {
    await action(followRoom(met))
    const leftAlone = relay.disconnection().then(() => undefined)
    const goodbye = sourceWords.sourceAborted.then(() => 'roleSelection' as const)
    const away = Promise.race([back.then(() => 'pairMethods' as const), goodbye])
    const info = await action(Promise.race([hearSourceInfo(), away, leftAlone]))
    if (typeof info === 'string') {
      hangUp()
      return info
    }
    if (!info) {
      hangUp()
      await showPrompt(store, 'connectToWiFiPrompt', toolkit)
      return 'roleSelection'
    }
    const kinds = info.isHotspotSession ? [LinkType.Hotspot] : [LinkType.WifiDirect, LinkType.LAN]
    const { emitter: targetEmitter } = await action(device.api.transfer.setAsTransferTarget(kinds))
    whenAborted(pairSignal, () => void targetEmitter.callClose())
    reporter.logPairingProcess(TransferRole.Target, kind, 'end')
    const devices = { target: device }
    const shared = { devices, targetDetails, pairingContext: met, hangUp }
    return { role: TransferRole.Target, targetEmitter, sourceInfo: info, sourceWords, leftAlone, ...shared }
  } catch (error) {
    log.logError(error)
    hangUp()
    await showPrompt(store, 'pairingErrorDueToCommunicationFailurePrompt', toolkit)
    return 'pairMethods'
  }

  /** Opens a room for the other phone: its id is the code. Nothing once all tries have failed. */
  async function getPairingCode(tries = Number.POSITIVE_INFINITY): Promise<string | undefined> {
    for (let left = tries; left > 0 && !search.signal.aborted; left -= 1) {
      reporter.logPairingProcess(TransferRole.Target, kind, 'get pair code')
      const given = new AbortController()
      whenAborted(search.signal, () => given.abort())
      try {
        const room = await within(roomTime, relay.setupCodeEndpoint(given.signal))
        if (room) {
          rooms.push(given)
          // Only whoever reads a code while the next one comes still gets here by it.
          for (const left of rooms.splice(0, rooms.length - 2)) left.abort()
          return room.id
        }
        given.abort()
      } catch (error) {
        const stage = kind === 'digits' ? 'invalid_digits' : 'invalid_qr'
        reporter.logPairingProcess(TransferRole.Target, stage, `exception occurred ${JSON.stringify(String(error))}`)
      }
      if (left > 1) await sleep(pause, search.signal)
    }
    return undefined
  }

  async function refreshCode(): Promise<void> {
    while (!search.signal.aborted) {
      await sleep(store.pairing.refreshCodeTimeoutInSec * 1000, search.signal)
      const next = await getPairingCode()
      if (next && !search.signal.aborted) page.updateIfShown(inputs.shownCode(choice, next))
    }
  }

  /** Its second word says whether the phones share a network. Without that they are taken to. */
  async function hearSourceInfo(): Promise<SourceInfo | undefined> {
    let first: SourceInfo | undefined
    const whole = new Promise<SourceInfo>(resolve => {
      words.sourceInfo(info => {
        if (!isRecord(info)) return
        first = info
        if ('isHotspotSession' in info) resolve(info)
      })
    })
    return (await within(sourceTime, whole)) ?? first
  }
}
