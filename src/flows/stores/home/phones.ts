import type { ConnectionType } from '#contracts/stores'
import { apiRoot, type BoxMonitor, type Device, NodeType, RemoteSessionError, RemoteSessionErrorType } from '#device'
import { isSamePhone } from '#device/identity'
import { PairingDisplay, whenAborted } from '#shared'
import type { ConnectionMethod } from '../connection/connection-methods.ts'
import { portsOf } from '../retail-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { cardOf, readDeviceCard } from './device-card.ts'
import { answerArrival, answerRemoval } from './disconnection.ts'
import { returnSmsRole } from './return-sms-role.ts'
import { placeSecond } from './second-phone.ts'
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
      for (const device of box.getDevicesList()) receivePhone(tab, device, 'usb')
    }
    monitor.added(tab.receiveWaiting)
    monitor.removed(device => {
      if (tab.waiting.delete(device)) tab.home.show()
      if (tab.second?.device === device) placeSecond(tab, undefined)
      if (tab.device !== device) return
      answerRemoval(tab, device)
      removePhone(tab)
    })
    tab.receiveWaiting()

    monitor.remoteDetails(details => {
      changeMethods(tab, { ShowQR: { image: { id: details.id } }, ShowCode: { code: details.id } })
    })
    monitor.remote(({ device, emitter }) => {
      device.disconnect = () => void emitter.callFinishSession()
      const connectionType = tab.entersCode ? 'code' : 'qr'
      tab.entersCode = false
      showCodeError(tab, undefined)
      // This code is used up. Another one comes once the phone has left.
      changeMethods(tab, { ShowQR: { image: undefined }, ShowCode: { code: undefined } })
      receivePhone(tab, device, connectionType)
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

/**
 * Brings a phone to its place in the tab. It has to wait while another one is there, also one that was entered by hand, and while
 * a journey works on one that has left: then only that one may come back, or one that the journey takes.
 */
function receivePhone(tab: StoreTab, device: Device, connectionType: ConnectionType): void {
  const { run, loss } = tab
  const place = tab.placeOf(device)
  const { device: present } = place
  if (present === device || device.hasLeft) return
  const takes = run?.takesOtherPhones
  const own = tab.ownerOf(place)
  if (present && !(present.isVirtual() && takes)) letWait(tab, device, connectionType)
  else if (!own) letIn(tab, device, connectionType)
  else {
    void (typeof takes === 'function' ? takes(device) : isSamePhone(own, device)).then(isWelcome => {
      // By now the journey may be over, or its phone be back.
      const isAsBefore =
        tab.run === run && run?.takesOtherPhones === takes && tab.loss === loss && place.device === present
      if (!isAsBefore) receivePhone(tab, device, connectionType)
      else if (isWelcome && !device.hasLeft) letIn(tab, device, connectionType)
      else letWait(tab, device, connectionType)
    })
  }
}

function letIn(tab: StoreTab, device: Device, connectionType: ConnectionType): void {
  tab.waiting.delete(device)
  if (tab.placeOf(device) !== tab) placeSecond(tab, device)
  else void answerArrival(tab, device, placePhone(tab, device, connectionType))
}

/** On a cable, a phone can wait. One that is reached from afar has to come again. */
function letWait(tab: StoreTab, device: Device, connectionType: ConnectionType): void {
  if (connectionType !== 'usb') device.disconnect()
  else if (!device.hasLeft && !tab.waiting.has(device)) {
    tab.waiting.add(device)
    tab.home.show()
  }
}

/** Has a phone wait to which nobody agreed for the journey that still runs. */
export function sendBack(tab: StoreTab): void {
  const { device, connectionType } = tab
  if (!device) return
  removePhone(tab)
  if (connectionType) receivePhone(tab, device, connectionType)
}

/** Shows the phone in the tab, in the place of any other. Promises that its card is there. */
export function placePhone(tab: StoreTab, device: Device, connectionType: ConnectionType | null = null): Promise<void> {
  if (tab.device) tab.reporter.deviceDisconnected()
  Object.assign(tab, { device, connectionType })
  return refreshCard(tab, device)
}

/** Makes room for a phone that has waited. */
export function removePhone(tab: StoreTab): void {
  Object.assign(tab, { device: undefined, connectionType: null, isReading: false })
  tab.reporter.deviceDisconnected()
  tab.home.show()
  tab.receiveWaiting()
}

/** Reads what the phone tells by now. */
export async function refreshCard(tab: StoreTab, device: Device): Promise<void> {
  if (tab.device !== device) return
  tab.isReading = true
  tab.home.show()
  const isBasic = !cardOf(device)
  const card = await readDeviceCard(device, tab.home.toolkit.tx)
  if (tab.device !== device) return
  tab.isReading = false
  void returnSmsRole(tab, device)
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
