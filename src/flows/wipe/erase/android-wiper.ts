import type { Device } from '#device'
import { within } from '#shared'
import { expectSuccess } from '../../health/settings/expect-success.ts'
import { createFlowLogger } from '../../toolkit/index.ts'
import { answerOf } from './answer-of.ts'
import type { WipeDeviceManager, Wiper } from './wipe-machine-input.ts'
import type { WipeReporter } from './wipe-reporter.ts'
import { WipeMethod } from './wipe-vocabulary.ts'

const log = createFlowLogger('flows/wipe:android:wipe')
const samsungLog = createFlowLogger('flows/wipe:android:samsung')

/** One way to erase a phone. Answers whether it worked. */
type Way = (deviceManager: WipeDeviceManager, reporter: WipeReporter, signal: AbortSignal) => Promise<boolean>

/** Erases an Android phone on a cable: its maker's way first, then the way that all have. */
export const androidWiper = wiperWith(runMakerWiper, runWipeAgent)

/** Has the phone that runs the app reset itself. */
export const ownPhoneWiper = wiperWith(resetItself)

/** Tries one way after another and tells the customer how it ended. */
function wiperWith(...ways: Way[]): Wiper {
  return async ({ action, input, signal }) => {
    const { deviceManager, logger, stateViewHandler } = input
    const device = deviceManager.device()
    const details = deviceManager.deviceDetails(device)
    stateViewHandler.update('androidWipeStarting', details)
    let success = false
    for (const way of ways) {
      success = await action(way(deviceManager, logger, signal))
      // One that has left its cable may be empty, and is not erased by itself when it is back.
      if (success || device.hasLeft) break
    }
    stateViewHandler.update(success ? 'androidWipeSuccess' : 'androidWipeFailed', details)
    await action(stateViewHandler.once())
    return { success }
  }
}

interface MakerWiper {
  method: WipeMethod
  isSupported(device: Device): Promise<boolean>
  wipe(device: Device, signal: AbortSignal): Promise<boolean>
}

/** Makers whose phones have a way of their own, in lower case. */
export const androidMakerWipers: Partial<Record<string, MakerWiper>> = {
  samsung: { method: WipeMethod.Samsung, isSupported: isSamsungWipeSupported, wipe: wipeSamsungDevice },
}

export async function runMakerWiper(
  deviceManager: WipeDeviceManager,
  reporter: WipeReporter,
  signal: AbortSignal,
): Promise<boolean> {
  const device = deviceManager.device()
  const details = deviceManager.deviceDetails(device)
  reporter.deviceInfo(details)
  const make = details.deviceInfo.make.toLowerCase()
  const maker = androidMakerWipers[make]
  try {
    if (maker && !(await maker.isSupported(device))) log.log(`${make} wiper is not supported`)
    else if (maker) {
      reporter.logWipeStart(maker.method)
      if (await maker.wipe(device, signal)) {
        reporter.logWipeEnd(maker.method)
        reporter.logWipeEnd(WipeMethod.AndroidAgent)
        return true
      }
      reporter.logWipeFailed(maker.method)
    }
  } catch (error) {
    log.logError(error)
  }
  reporter.logWipeFailed(WipeMethod.AndroidAgent)
  return false
}

export function runWipeAgent(...way: Parameters<Way>): Promise<boolean> {
  return eraseWith(way, ({ api }, signal) => answerOf(api.android.wipe(), signal))
}

function resetItself(...way: Parameters<Way>): Promise<boolean> {
  return eraseWith(way, async ({ api }, signal) => {
    const { control } = api.qorFramework.vantrel.api.device
    const { result } = await answerOf(control.execute('', 'systemFactoryReset'), signal)
    expectSuccess(result.errorCode)
  })
}

async function eraseWith(
  [deviceManager, reporter, signal]: Parameters<Way>,
  erase: (device: Device, signal: AbortSignal) => Promise<unknown>,
): Promise<boolean> {
  const device = deviceManager.device()
  reporter.deviceInfo(deviceManager.deviceDetails(device))
  reporter.logWipeStart(WipeMethod.AndroidAgent)
  try {
    await erase(device, signal)
    reporter.logWipeEnd(WipeMethod.AndroidAgent)
    return true
  } catch (error) {
    log.logError(error)
    reporter.logWipeFailed(WipeMethod.AndroidAgent)
    return false
  }
}

function isSamsungWipeSupported(device: Device): Promise<boolean> {
  const { acm } = device.api
  return acm.supports(acm.features.Write)
}

/** The phone has done it when it leaves the cable to start anew. */
export async function wipeSamsungDevice(device: Device, signal: AbortSignal): Promise<boolean> {
  const { samsung } = device.api
  if (!(await samsung.supports(samsung.features.Wipe))) {
    samsungLog.log('wipe not supported')
    return false
  }
  const hasLeft = await within(
    60_000,
    answerOf(samsung.wipe(), signal).then(() => true),
  )
  if (!hasLeft) samsungLog.log('timed out waiting for device to wipe')
  return hasLeft ?? false
}
