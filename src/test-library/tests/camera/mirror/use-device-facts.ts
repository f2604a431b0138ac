import { useEffect, useState } from 'react'
import type { VantrelInstance } from '#device'
import { DeviceQueryField, generateGuid, packageVersion } from '#shared'

/** What is reported of the phone beside its result. What it doesn't tell is missing. */
export function useDeviceFacts({ api }: VantrelInstance, testParams: object): () => Promise<Record<string, unknown>> {
  const [testGuid] = useState(generateGuid)
  const [asked, setAsked] = useState<Promise<Record<string, unknown>>>()
  useEffect(() => {
    const read = async () => {
      const { Make, Model, OS, OSVersion } = DeviceQueryField
      const [device, hostIdentifiers] = await Promise.all([
        api.deviceManager.defaultDevice.query([Make, Model, OS, OSVersion]).catch(() => ({}) as Record<string, string>),
        api.host
          .getIdentifiers()
          .promise()
          .catch(() => ({})),
      ])
      const { [Make]: make, [Model]: model, [OS]: os, [OSVersion]: osVersion } = device
      return { make, model, os, osVersion, hostIdentifiers }
    }
    setAsked(read())
  }, [api])
  return async () => {
    const { display } = api
    const [auto, level] = await Promise.all([
      display.getAutoBrightnessState().catch(() => undefined),
      display.getScreenBrightnessLevel().catch(() => undefined),
    ])
    const screenBrightness = { auto, level }
    return { testGuid, dtlPackageVersion: packageVersion, testParams, screenBrightness, ...(await asked) }
  }
}
