import type { ApiFacade } from '#device'
import { StorageKind } from '#native/services'
import { TestResultCode, whenAborted, within } from '#shared'
import { type BackgroundTest, defineBackgroundTest } from '../../registry/define-test.ts'
import { logError } from '../../widgets/log.ts'
import { resultOfRefusal } from '../../widgets/result-of-refusal.ts'

/** What the phone is asked, in milliseconds, and what its answer must be like. No answer at all is "not supported". */
interface Check<Value> {
  read(api: ApiFacade, durationMs: number, signal: AbortSignal): Promise<Value | undefined>
  passes(value: Value): boolean
}

function check<Value>({ read, passes }: Check<Value>): BackgroundTest {
  return defineBackgroundTest({ timeoutMs: 10_000 }, async ({ timeoutMs }, { vantrel, signal }) => {
    try {
      const reading = read(vantrel.api, timeoutMs, signal).then(value => ({ value }))
      const answer = await within(timeoutMs, reading)
      if (!answer) return { result: TestResultCode.Timeout, metaData: {} }
      const { value } = answer
      if (value === undefined) return { result: TestResultCode.NotSupported, metaData: {} }
      return { result: passes(value) ? TestResultCode.Pass : TestResultCode.Fail, metaData: { value } }
    } catch (error) {
      logError('The phone could not be checked: %o', error)
      // What the customer doesn't allow is no fault.
      const isForbidden = String((error as Error | undefined)?.message ?? error).includes('missingPermission')
      return { result: isForbidden ? TestResultCode.Skipped : resultOfRefusal(error), metaData: {} }
    }
  })
}

const isTrue = (value: boolean) => value

/** The phone finds its cameras. */
export const AutoCamera = check({
  read: api => api.camera.getCameraList(),
  passes: cameras => cameras.length > 0,
})

export const AutoFingerprint = check({ read: api => api.sensor.isFingerprintSensorWorking(), passes: isTrue })

/** The phone charges now. */
export const ChargingVerification = check({
  read: async api => (await api.power.getChargingState()).isCharging,
  passes: isTrue,
})

/** No employer manages the phone. */
export const EnterpriseProfileVerification = check({
  read: api => api.packageManager.isEnterpriseProfileEnabled(),
  passes: isManaged => !isManaged,
})

/** The phone finds out where it is. That it does is all that is reported. */
export const GPSScan = check({
  async read(api, durationMs, signal) {
    const search = api.location.getLocation(durationMs)
    whenAborted(signal, () => void search.callStop())
    return Boolean(await search.promise())
  },
  passes: isTrue,
})

/** The phone feels the magnetic field that is everywhere on earth. */
export const Magnetometer = check<Record<string, unknown>>({
  read: (api, durationMs, signal) =>
    new Promise((resolve, reject) => {
      const measurement = api.sensor.getMagnetometerData(durationMs).magnetometerData(resolve)
      whenAborted(signal, () => void measurement.callStop())
      measurement.promise().then(() => resolve(undefined), reject)
    }),
  passes: field => Object.values(field).some(strength => typeof strength === 'number' && strength !== 0),
})

export const SDCardVerification = check({
  read: async api => ((await api.storage.hasSDCardSlot()) ? api.storage.isSDCardMounted() : undefined),
  passes: isTrue,
})

export const SimCardVerification = check({
  read: async api =>
    (await api.connectivity.getMobileConnectionInfo()).simStatus?.some(sim => sim.simInserted) ?? false,
  passes: isTrue,
})

/** A tenth of the phone's memory is free. */
export const Storage = check({
  read: async api => (await api.storage.getStorageUsageInfo([StorageKind.Internal]))[StorageKind.Internal],
  passes: ({ free, total }) => free >= total / 10,
})
