import { useState } from 'react'
import type { VantrelInstance } from '#device'
import { borrowSettings } from '#device/borrowing'
import { DeviceQueryField, openMedia, TestResultCode, unlessAborted, whenAborted } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { everySecond, getMediaDevices, log, useIsAway, useProcedure } from '../../../widgets/index.ts'
import { type Obstacle, openObstacles } from '../obstacles.ts'
import { measureMicrophone } from './measure-microphone.ts'
import type { MicrophoneParams } from './microphone-params.ts'

interface Ways {
  /** Sees to headphones and volume. A page by itself can't. */
  usesPhone: boolean
  /** The last of them decides. */
  attempts: number
}

/** How far the current attempt has come. */
const beginning = {
  /** Nothing while the phone's microphones are not known. */
  found: undefined as number | undefined,
  passed: 0,
  failed: 0,
  volume: 0,
  /** For the current microphone, in milliseconds. */
  timeLeft: 0,
  isRefused: false,
}

/** Listens with one microphone after the other, until each has heard enough. */
export function useMicrophones(props: TestProps<MicrophoneParams>, { usesPhone, attempts }: Ways) {
  const { params, vantrel, done } = props
  const { testTimeout, volumeToPass, maxTimePerMicrophone, playMicrophoneOutput } = params
  const [attempt, setAttempt] = useState(1)
  const [failures, setFailures] = useState(0)
  const [progress, setProgress] = useState(beginning)
  const [obstacle, setObstacle] = useState<Obstacle>()
  const [result, setResult] = useState<TestResultCode>()
  const change = (changes: Partial<typeof beginning>) => setProgress(known => ({ ...known, ...changes }))

  async function listen(signal: AbortSignal, onReady: () => void): Promise<boolean> {
    const devices = getMediaDevices(true)
    await Promise.all([
      askForMicrophone(devices, signal),
      usesPhone && prepare(vantrel, params, signal, setObstacle).catch(error => log('Headphones are not known', error)),
    ])
    onReady()
    const inputs = await unlessAborted(signal, findMicrophones(devices, params.microphoneToCheck))
    const isStreamFirst = usesPhone && (await unlessAborted(signal, wantsStreamFirst(vantrel)))
    change({ found: inputs.length })
    let [passed, failed] = [0, 0]
    for (const deviceId of inputs) {
      const hasHeard = await measureMicrophone(
        {
          devices,
          deviceId,
          isStreamFirst,
          enough: volumeToPass,
          timeLimit: maxTimePerMicrophone,
          isPlayedBack: playMicrophoneOutput,
          onReading: (volume, timeLeft = 0) => signal.aborted || change({ volume, timeLeft }),
        },
        signal,
      )
      if (signal.aborted) return false
      if (hasHeard) passed += 1
      else failed += 1
      change({ passed, failed })
    }
    return failed === 0
  }

  const { found, passed, failed, isRefused } = progress
  // Nobody is listened to in a call. The attempt begins anew after it.
  const isResting = useIsAway() && found !== undefined && !isRefused
  useProcedure(
    async signal => {
      setProgress(beginning)
      // No microphone is at fault while the customer has yet to do something, unless they can't skip that.
      let isWaiting = params.allowSkip
      const begin = () => {
        isWaiting = false
      }
      const heard = listen(signal, begin).catch(error => {
        isWaiting = !getMediaDevices(true) || error?.name === 'NotAllowedError'
        if (!signal.aborted) {
          log('Error in run(): ', error)
          change({ isRefused: true })
        }
        // Until the customer decides, or the time is up.
        return new Promise<boolean>(() => {})
      })
      const timeUp = new Promise<false>(resolve => {
        let left = testTimeout / 1000
        const stop = everySecond(() => {
          if (!isWaiting) left -= 1
          if (left < 0) resolve(false)
        })
        whenAborted(signal, stop)
      })
      const hasPassed = await unlessAborted(signal, Promise.race([heard, timeUp]))
      if (hasPassed) return setResult(TestResultCode.Pass)
      setFailures(failures + 1)
      if (failures + 1 < attempts) setAttempt(attempt + 1)
      else setResult(TestResultCode.Fail)
    },
    result === undefined && !isResting ? attempt : null,
  )

  return {
    ...progress,
    left: found === undefined ? undefined : found - passed - failed,
    isWaitingForHeadphones: obstacle === 'headphones',
    result,
    /** What is known of the microphones goes along with every result. */
    report: (reported: TestResultCode) => done(reported, { failedMicrophones: failed, passMicrophones: passed }),
    retry(): void {
      setFailures(0)
      setAttempt(attempt + 1)
    },
  }
}

/** The customer decides on it before anything else happens. */
async function askForMicrophone(devices: MediaDevices, signal: AbortSignal): Promise<void> {
  const asked = new AbortController()
  whenAborted(signal, () => asked.abort())
  await openMedia({ audio: { echoCancellation: false }, video: false }, asked.signal, devices)
  asked.abort()
}

async function prepare(
  vantrel: VantrelInstance,
  { setVolumeToMax }: MicrophoneParams,
  signal: AbortSignal,
  tell: (obstacle: Obstacle | undefined) => void,
): Promise<void> {
  await openObstacles(vantrel, signal, tell).ensureHeadphones(false)
  if (setVolumeToMax) whenAborted(signal, borrowSettings(vantrel, { mediaVolume: 100 }))
}

/** Those that are to be checked. Where none is called so, or none has a name, all of them. */
async function findMicrophones(devices: MediaDevices, wanted = 'all'): Promise<(string | undefined)[]> {
  const inputs = (await devices.enumerateDevices()).filter(({ kind }) => kind === 'audioinput')
  const named = ['front', 'back', 'bottom'].includes(wanted)
    ? inputs.filter(({ label }) => label.toLowerCase().includes(wanted))
    : []
  const chosen = named.length > 0 ? named : inputs
  return chosen.length > 0 ? chosen.map(({ deviceId }) => deviceId) : [undefined]
}

async function wantsStreamFirst({ api }: VantrelInstance): Promise<boolean> {
  const { OS, OSVersion } = DeviceQueryField
  const query = api.deviceManager.defaultDevice.query([OS, OSVersion])
  const { [OS]: system = '', [OSVersion]: version = '' } = await query.catch(() => ({}) as Record<string, string>)
  return String(system).toLowerCase() === 'ios' && Number.parseInt(String(version), 10) >= 15
}
