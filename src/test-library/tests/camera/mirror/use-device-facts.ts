import { useEffect, useState } from 'react'
import type { VantrelInstance } from '#device'
import { DeviceQueryField, generateGuid, packageVersion, within } from '#shared'

/** The result waits so long for what the phone tells of itself, in milliseconds. */
const patience = 3000
const soon = <Answer>(answer: Promise<Answer>) =>
  within(
    patience,
    answer.catch(() => undefined),
  )

/** What is reported of the phone beside its result. What it doesn't tell is missing. */
export function useDeviceFacts({ api }: VantrelInstance, testParams: object): () => Promise<Record<string, unknown>> {
  const [testGuid] = useState(generateGuid)
  const [asked, setAsked] = useState<Promise<Record<string, unknown>>>()
  useEffect(() => {
    const read = async () => {
      const { Make, Model, OS, OSVersion } = DeviceQueryField
      const [device = {}, hostIdentifiers = {}] = await Promise.all([
        soon(api.deviceManager.defaultDevice.query([Make, Model, OS, OSVersion])),
        soon(api.host.getIdentifiers().promise()),
      ])
      const { [Make]: make, [Model]: model, [OS]: os, [OSVersion]: osVersion } = device as Record<string, string>
      return { make, model, os, osVersion, hostIdentifiers }
    }
    setAsked(read())
  }, [api])
  return async () => {
    const { display } = api
    const [auto, level] = await Promise.all([
      soon(display.getAutoBrightnessState()),
      soon(display.getScreenBrightnessLevel()),
    ])
    const screenBrightness = { auto, level }
    return { testGuid, dtlPackageVersion: packageVersion, testParams, screenBrightness, ...(await asked) }
  }
}
