import type { ConnectionType } from '#contracts/stores'
import { apiRoot, type BoxMonitor, type Device, NodeType, RemoteSessionError, RemoteSessionErrorType } from '#device'
import { PairingDisplay, whenAborted } from '#shared'
import type { ConnectionMethod } from '../connection/connection-methods.ts'
import { portsOf } from '../retail-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { readDeviceCard } from './device-card.ts'
import { answerArrival, answerRemoval } from './disconnection.ts'
import { loseSecond, receiveSecond } from './second-phone.ts'
import type { StoreHome } from './store-home.ts'
import type { StoreTab } from './store-tab.ts'

/** Brings every phone that is plugged into a box, or reached from afar, to the tab of that box, until the clerk logs out. */
export async function watchPhones(home: StoreHome): Promise<void> {
  const { document } = home
  const ports = await apiRoot.api.deviceManager.getByMapping(portsOf(document))
  for (const tab of home.tabs) {
    const box = ports.getKit(tab.id, false)
    sharedRetailReporter.write.actionKitLaunch(tab.id, tab.name, document.ports[tab.id])
    watchBox(tab, box)
    const isRemote = tab.methods.some(({ type }) => type !== PairingDisplay.USB)
    const monitor = box.monitor({ skipRemoteSession: !isRemote, sessionCodeTimeout: document.sessionCodeTimeout })
    whenAborted(home.toolkit.signal, () => void monitor.callStop())
    tab.receiveWaiting = () => {
      for (const device of box.getDevicesList()) receiveSecond(tab, device) || receivePhone(tab, device, 'usb')
    }
    monitor.added(tab.receiveWaiting)
    monitor.removed(device => {
      if (loseSecond(tab, device) || tab.device !== device) return
      answerRemoval(tab, device)
      removePhone(tab)
    })
    tab.receiveWaiting()

    monitor.remoteDetails(details => {
      changeMethods(tab, { ShowQR: { image: { id: details.id } }, ShowCode: { code: details.id } })
    })
    monitor.remote(({ device, emitter }) => {
      device.disconnect = () => void emitter.callFinishSession()
      if (tab.device) {
        device.disconnect()
        return
      }
      receivePhone(tab, device, tab.entersCode ? 'code' : 'qr')
      tab.entersCode = false
    })
    monitor.error(error => {
      if (!(error instanceof RemoteSessionError) || !tab.entersCode) return
      tab.entersCode = false
      const isWrong = error.type === RemoteSessionErrorType.WrongSessionCode
      showCodeError(tab, isWrong ? 'wrongCode' : 'invalidCode')
    })
    tab.enterCode = code => {
      tab.entersCode = true
      showCodeError(tab, undefined)
      monitor.callRemoteConnect(code)
    }
  }
}

/** Tells whether the box itself is plugged into the computer: then it stands in the tree of the ports. */
function watchBox(tab: StoreTab, { kit }: BoxMonitor): void {
  const look = () => {
    const isConnected = kit
      .children()
      .some(({ type, physicalInfo }) => type === NodeType.Hub && physicalInfo.instanceIds.length > 0)
    if (isConnected === tab.boxConnected) return
    tab.boxConnected = isConnected
    tab.run?.flow.notify('boxConnected', isConnected)
    tab.home.show()
  }
  const computer = kit.getPdmClient('default').stickyListener()
  // The ports learn of it first.
  const lookSoon = () => void setTimeout(look)
  computer.tree(lookSoon).added(lookSoon).removed(lookSoon)
}

/** A phone that comes waits beside another one, also where that is none on a cable but was entered by hand for a journey. */
function receivePhone(tab: StoreTab, device: Device, connectionType: ConnectionType): void {
  const isFree = !tab.device || (tab.device.isVirtual() && tab.run?.takesAnyPhone)
  if (!isFree) return
  const cardRead = placePhone(tab, device, connectionType)
  void answerArrival(tab, device, cardRead)
}

/** Shows the phone in the tab, in the place of any other. Promises that its card is there. */
export function placePhone(tab: StoreTab, device: Device, connectionType: ConnectionType | null = null): Promise<void> {
  if (tab.device) tab.reporter.deviceDisconnected()
  Object.assign(tab, { device, connectionType, card: undefined })
  return refreshCard(tab, device)
}

/** Makes room for a phone that has waited. */
export function removePhone(tab: StoreTab): void {
  Object.assign(tab, { device: undefined, connectionType: null, card: undefined, isReading: false })
  tab.reporter.deviceDisconnected()
  tab.home.show()
  tab.receiveWaiting()
}

/** Reads what the phone tells by now. */
export async function refreshCard(tab: StoreTab, device: Device): Promise<void> {
  if (tab.device !== device) return
  tab.isReading = true
  tab.home.show()
  const card = await readDeviceCard(device, tab.home.toolkit.tx)
  if (tab.device !== device) return
  const isBasic = !tab.card
  Object.assign(tab, { card, isReading: false })
  tab.reporter.deviceConnected(tab.connectionType, card.info.length > 2, card.facts, { isBasic })
  tab.home.show()
}

function changeMethods(tab: StoreTab, changes: { [Type in PairingDisplay]?: Partial<ConnectionMethod> }): void {
  for (const method of tab.methods) Object.assign(method, changes[method.type])
  tab.home.show()
  // The page of a journey may show them, too.
  const id = String(tab.methods.find(({ image }) => image)?.image?.id ?? '')
  tab.run?.flow.notify('remoteConnection', { details: { id }, connectionMethods: [...tab.methods] })
}

/** Says in the field for a code what was wrong with it. */
function showCodeError(tab: StoreTab, error: 'invalidCode' | 'wrongCode' | undefined): void {
  const method = tab.methods.find(({ type }) => type === PairingDisplay.EnterCode)
  const field = method?.input?.input
  if (!method || !field) return
  const helperText = error ? method.errorCaptions?.[error] : undefined
  const { entersCode: disabled } = tab
  const input = { ...field, error: error !== undefined, disabled, strings: { ...field.strings, helperText } }
  changeMethods(tab, { EnterCode: { input: { input } } as Partial<ConnectionMethod> })
}
