import { type ClientSet, createVendorToolEmitter } from '#native'
import { sleep, whenAborted } from '#shared'
import { isItselfStill } from '../../identity/same-phone.ts'
import type { Device } from '../../model/device.ts'

/** Services that can take everything from a phone. */
export type CableService = keyof Pick<ClientSet, 'acm' | 'adb' | 'apple' | 'vendorTool'>

type ToolEmitter = ReturnType<typeof createVendorToolEmitter>

/**
 * Waits until the service hears at once what the phone is told, and makes sure that this is still on its port. Handles name only
 * the port, so that a command which has to wait may reach the next phone there.
 */
export async function confirmPhone(phone: Device, service: CableService, signal?: AbortSignal): Promise<void> {
  const { serviceTransport } = phone.clientSet[service]
  const assertThere = () => {
    signal?.throwIfAborted()
    if (phone.hasLeft) throw new Error('The phone has left its port')
  }
  do {
    while (!serviceTransport.isOpen) {
      assertThere()
      await sleep(100)
    }
    const ports = phone.apiSet.deviceManager.monitorOf(phone)
    if (!ports) throw new Error('The phone is on no port')
    // One that has gone unheard has left then.
    await ports.lookFor(phone)
    assertThere()
    // What the ports tell is as old as their answer was slow, so that the phone itself has the last word.
    const isItself = await isItselfStill(phone)
    if (isItself === false) phone.hasLeft = true
    // While it was silent, it may have gone.
    if (isItself === undefined) await ports.lookFor(phone)
    assertThere()
  } while (!serviceTransport.isOpen)
}

/** Launches a tool on the phone that gets ready for it. What the tool does can be followed, and aborted. */
export function launchOn(
  getReady: (signal: AbortSignal) => Promise<Device>,
  launch: (phone: Device) => ToolEmitter,
): ToolEmitter {
  const run = createVendorToolEmitter()
  const aborting = new AbortController()
  run.abort(() => aborting.abort(new Error('The installation was aborted before it began')))
  const begin = async () => {
    const phone = await getReady(aborting.signal)
    await confirmPhone(phone, 'vendorTool', aborting.signal)
    const tool = launch(phone)
    whenAborted(aborting.signal, () => void tool.callAbort())
    tool.pipe(run)
  }
  begin().catch(error => void run.callError(error))
  return run
}
