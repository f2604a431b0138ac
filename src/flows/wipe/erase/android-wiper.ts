import type { Device } from '#device'
import { within } from '#shared'
import { expectSuccess } from '../../health/settings/expect-success.ts'
import { createFlowLogger } from '../../toolkit/index.ts'
import type { WipeDeviceManager, Wiper } from './wipe-machine-input.ts'
import type { WipeReporter } from './wipe-reporter.ts'
import { WipeMethod } from './wipe-vocabulary.ts'

const log = createFlowLogger('flows/wipe:android:wipe')
const samsungLog = createFlowLogger('flows/wipe:android:samsung')

/** One way to erase a phone. Answers whether it worked. */
type Way = (deviceManager: WipeDeviceManager, reporter: WipeReporter) => Promise<boolean>

/** Erases an Android phone on a cable: its maker's way first, then the way that all have. */
export const androidWiper = wiperWith(runMakerWiper, runWipeAgent)

/** Has the phone that runs the app reset itself. */
export const ownPhoneWiper = wiperWith(resetItself)

/** Tries one way after another and tells the customer how it ended. */
function wiperWith(...ways: Way[]): Wiper {
  return async ({ action, input }) => {
    const { deviceManager, logger, stateViewHandler } = input
    const details = deviceManager.deviceDetails(deviceManager.device())
    stateViewHandler.update('androidWipeStarting', details)
    let success = false
    for (const way of ways) success ||= await action(way(deviceManager, logger))
    stateViewHandler.update(success ? 'androidWipeSuccess' : 'androidWipeFailed', details)
    await action(stateViewHandler.once())
    return { success }
  }
}

interface MakerWiper {
  method: WipeMethod
  isSupported(device: Device): Promise<boolean>
  wipe(device: Device): Promise<boolean>
}

/** Makers whose phones have a way of their own, in lower case. */
export const androidMakerWipers: Partial<Record<string, MakerWiper>> = {
  samsung: { method: WipeMethod.Samsung, isSupported: isSamsungWipeSupported, wipe: wipeSamsungDevice },
}

export async function runMakerWiper(deviceManager: WipeDeviceManager, reporter: WipeReporter): Promise<boolean> {
  const device = deviceManager.device()
  const details = deviceManager.deviceDetails(device)
  reporter.deviceInfo(details)
  const make = details.deviceInfo.make.toLowerCase()
  const maker = androidMakerWipers[make]
  try {
    if (maker && !(await maker.isSupported(device))) log.log(`${make} wiper is not supported`)
    else if (maker) {
      reporter.logWipeStart(maker.method)
      if (await maker.wipe(device)) {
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

export function runWipeAgent(deviceManager: WipeDeviceManager, reporter: WipeReporter): Promise<boolean> {
  return eraseWith(deviceManager, reporter, device => device.api.android.wipe().promise())
}

function resetItself(deviceManager: WipeDeviceManager, reporter: WipeReporter): Promise<boolean> {
  return eraseWith(deviceManager, reporter, async ({ api }) => {
    const { control } = api.qorFramework.vantrel.api.device
    const { result } = await control.execute('', 'systemFactoryReset').promise()
    expectSuccess(result.errorCode)
  })
}

async function eraseWith(
  deviceManager: WipeDeviceManager,
  reporter: WipeReporter,
  erase: (device: Device) => Promise<unknown>,
): Promise<boolean> {
  const device = deviceManager.device()
  reporter.deviceInfo(deviceManager.deviceDetails(device))
  reporter.logWipeStart(WipeMethod.AndroidAgent)
  try {
    await erase(device)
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
export async function wipeSamsungDevice(device: Device): Promise<boolean> {
  const { samsung } = device.api
  if (!(await samsung.supports(samsung.features.Wipe))) {
    samsungLog.log('wipe not supported')
    return false
  }
  const hasLeft = await within(
    60_000,
    samsung
      .wipe()
      .promise()
      .then(() => true),
  )
  if (!hasLeft) samsungLog.log('timed out waiting for device to wipe')
  return hasLeft ?? false
}
