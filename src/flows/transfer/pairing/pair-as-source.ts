import { type Device, type PortMonitor, RemoteSessionError, RemoteSessionErrorType } from '#device'
import { type Deferred, deferred, generateGuid, PairingMethod, TransferRole, whenAborted, within } from '#shared'
import { createFlowLogger, gatherDeviceDetails, openFullScreenPrompt, showPrompt } from '../../toolkit/index.ts'
import { isConnectionTimeOut, waitForOther } from '../content/connection-ping-counter.ts'
import { sayGoodbye } from '../content/sub-flow.ts'
import { createRelayHelper } from '../relay/relay-helper.ts'
import { pairDevice } from './pair-device.ts'
import type { Pairing, PairingOutcome } from './pairing.ts'
import { pairingKind } from './pairing-inputs.ts'
import { followRoom, ssidOf } from './pairing-utils.ts'

const log = createFlowLogger('transfer:pairing')

/** In milliseconds: how long the other phone may take to answer to its code, and the two to find each other directly. */
const answerTime = 20_000
const testTime = 30_000
/** How long the two may take to undo a link that has only begun. */
const undoTime = 4000
/** After what silence the customer is asked whether to wait. */
const silence = 60_000

const failure = 'pairingErrorDueToCommunicationFailurePrompt'

interface Found {
  target: Device
  hangUp(): void
  /** Aborts when the new phone leaves, or the line to it has ended. */
  presence: AbortSignal
}

/** Takes the new phone's code on the old one, and links the two. */
export async function pairAsSource(pairing: Pairing, signal: AbortSignal): Promise<PairingOutcome> {
  const { toolkit, stages, store, device, reporter, inputs, permissions, choice, pairSignal } = pairing
  const { action } = toolkit
  const mayScan = !inputs.takesPictures(choice) || store.requiredPermissions.qrScan.length === 0
  if (!mayScan && !(await permissions.generalPermissionRequest(store.requiredPermissions.qrScan))) return 'pairMethods'

  const back = stages.back(signal)
  const { monitor } = await action(createRelayHelper(signal).getDeviceManager(signal))
  const search = searchPhones(monitor)
  const found = await takeCode(pairing, search, back)
  if (!found) return 'pairMethods'

  const { code, target, hangUp, presence } = found
  whenAborted(pairSignal, hangUp)
  const left = new Promise<'roleSelection'>(resolve => whenAborted(presence, () => resolve('roleSelection')))
  const away = Promise.race([back.then(() => 'pairMethods' as const), left])
  whenAborted(signal, openFullScreenPrompt(store, 'pairingPrompt', toolkit))
  // Both phones write it into their records.
  const pairingContext = search.ownRoomId() || generateGuid()
  const tell = (info: object) => target.api.transfer.emitSourceFlowEvent('sourceInfo', { pairingContext, ...info })
  const reached = await action(
    Promise.race([within(testTime, reachesDirectly(device, target)).catch(() => false), away]),
  )
  if (typeof reached === 'string') return leave(reached)
  if (!reached) return leave('roleSelection', 'connectToWiFiPrompt')

  const introduce = async () => {
    await tell({ sourceWifiSSID: '' })
    const details = await Promise.all([device, target].map(phone => gatherDeviceDetails(phone)))
    const [sourceWifiSSID, targetWifiSSID] = details.map(ssidOf)
    const isHotspotSession = !sourceWifiSSID || sourceWifiSSID !== targetWifiSSID
    await tell({ sourceWifiSSID, isHotspotSession })
    return { details, isHotspotSession }
  }
  let met: Awaited<ReturnType<typeof introduce> | typeof away>
  try {
    await action(followRoom(code))
    met = await action(waitForOther(Promise.race([introduce(), away]), silence, pairing.connectionStatusHandler))
  } catch (error) {
    log.logError(error)
    // Whoever does not want to wait any longer knows.
    return leave('roleSelection', isConnectionTimeOut(error) ? undefined : failure)
  }
  if (typeof met === 'string') return leave(met)
  const { details, isHotspotSession } = met
  const [sourceDetails, foundDetails] = details
  if (!sourceDetails || !foundDetails) return leave('roleSelection')
  reporter.addPairingContext(pairingContext)
  reporter.logDevice(TransferRole.Source, sourceDetails)

  const linking = new AbortController()
  whenAborted(pairSignal, () => linking.abort())
  const pair = { source: device, target, isHotspotSession, store, permissions, toolkit, signal: linking.signal }
  const attempt = pairDevice(pair).catch(log.logError)
  const linked = await action(Promise.race([attempt, away]))
  if (typeof linked === 'string') {
    linking.abort()
    // The new phone hears what to undo only while the line is open.
    await action(within(undoTime, attempt))
    return leave(linked)
  }
  reporter.logPairingProcess(TransferRole.Source, pairingKind(choice), 'end')
  // The phone's name is its own to tell.
  const targetDetails = { ...foundDetails, deviceInfo: { ...foundDetails.deviceInfo, imageUrl: '', friendlyName: '' } }
  const devices = { source: device, target }
  const shared = { devices, sourceDetails, targetDetails, pairingContext, leftAlone: left, hangUp }
  const paired: PairingOutcome = { role: TransferRole.Source, linkHandler: linked || undefined, ...shared }
  return linked ? paired : leave(paired, failure)

  async function leave(next: PairingOutcome, notice?: string): Promise<PairingOutcome> {
    // A new phone that hears no goodbye says itself what can be done.
    if (!notice) await action(sayGoodbye(TransferRole.Source, target))
    hangUp()
    // Whoever has left there knows why nothing came of it.
    if (notice && !presence.aborted) await showPrompt(store, notice, toolkit)
    return next
  }
}

/** Takes the code until a phone answers to it. Nothing when the customer goes back. */
async function takeCode(
  pairing: Pairing,
  search: ReturnType<typeof searchPhones>,
  back: Promise<'back'>,
): Promise<(Found & { code: string }) | undefined> {
  const { choice, inputs, reporter, toolkit } = pairing
  const { action, view, views } = toolkit
  for (;;) {
    const page = view(0, views.PairingExecute, inputs.takenCode(choice))
    const entry = await action(Promise.race([page.on('codeReceived'), back]))
    if (entry === 'back') return undefined
    const { code, type } = entry
    page.update(inputs.takenCode(choice, true))
    reporter.logPairingProcess(TransferRole.Source, pairingKind(choice), 'connect')
    try {
      const found = await action(Promise.race([search.reach(code), back]))
      return found === 'back' ? undefined : { ...found, code }
    } catch (error) {
      await explain(pairing, error, type)
    }
  }
}

/** Says why no phone answers to the code. */
async function explain({ reporter, store, toolkit }: Pairing, error: unknown, type: PairingMethod): Promise<void> {
  const isTyped = type === PairingMethod.EnterCode
  const stage = isTyped ? 'invalid_digits' : 'invalid_qr'
  reporter.logPairingProcess(TransferRole.Source, stage, `exception occurred ${JSON.stringify(String(error))}`)
  const isWrong = error instanceof RemoteSessionError && error.type === RemoteSessionErrorType.WrongSessionCode
  const wrongCode = isTyped ? 'incorrect9DigitPrompt' : 'incorrectQRCodePrompt'
  await showPrompt(store, isWrong ? wrongCode : 'connectToWiFiPrompt', toolkit)
}

/** Reaches other phones by their codes. One that comes uninvited, into the room that this phone holds open, is left alone. */
function searchPhones(monitor: PortMonitor) {
  let attempt: { code: string; outcome: Deferred<Found> } | undefined
  let ownRoomId = ''
  monitor
    .remoteDetails(({ id }) => {
      if (!attempt) ownRoomId = id
    })
    .remote(async ({ device, emitter }) => {
      const hangUp = () => void emitter.callFinishSession()
      const leaving = new AbortController()
      emitter.closeSession(() => leaving.abort()).disconnect(() => leaving.abort())
      const { id } = await emitter.promise()
      if (attempt?.code === id) attempt.outcome.resolve({ target: device, hangUp, presence: leaving.signal })
      else hangUp()
    })
    .error(error => attempt?.outcome.reject(error))
  const isReady = new Promise<void>(resolve => void monitor.isRemoteConnectReady(() => resolve()))

  return {
    ownRoomId: () => ownRoomId,
    async reach(code: string): Promise<Found> {
      const outcome = deferred<Found>()
      attempt = { code, outcome }
      void isReady.then(() => monitor.callRemoteConnect(code))
      const found = await within(answerTime, outcome.promise)
      if (found) return found
      throw new Error('The other phone does not answer')
    },
  }
}

/** Whether the two get through to each other without the relay. */
async function reachesDirectly(source: Device, target: Device): Promise<boolean> {
  const theirs = target.api.transfer.testConnection(true)
  const ours = new Promise<unknown>((resolve, reject) => {
    theirs.linkDetails(details => {
      source.api.transfer.testConnection(false, details).promise().then(resolve, reject)
    })
  })
  const [one, other] = await Promise.all([theirs.promise(), ours])
  return Boolean(one) && one === other
}
