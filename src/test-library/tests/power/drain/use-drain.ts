import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { readFrom, type VantrelInstance } from '#device'
import { borrowSettings } from '#device/borrowing'
import { readOr, SuggestionKind, sleep, TestResultCode, unlessAborted, whenAborted } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { log, useCountdown, useProcedure } from '../../../widgets/index.ts'
import { pretended } from '../pretended-battery.ts'
import { isCharging, readBattery, watchCharging } from '../watch-charging.ts'
import type { DrainParams } from './drain-params.ts'
import { useLoadTime } from './use-load-time.ts'

/** What happens, or what the customer has to see to first. */
type Phase =
  'waiting' | 'unplugging' | 'stillPlugged' | 'low' | 'starting' | 'draining' | 'interrupted' | 'saving' | 'judged'

/** Between two looks at what keeps the test from going on, in milliseconds. */
const lookAgain = 5000

/** A look at the battery that changes nothing takes this long, in milliseconds: whoever asked for it sees that it was made. */
export const lookTime = 700

/** Loads the phone for a while, and judges the battery by how far its level falls. */
export function useDrain({ params, vantrel, done, event }: TestProps<DrainParams>) {
  const { testRunTime, minimumBatteryLevel, batteryDrainThreshold, forceUserToChargerDevice } = params
  const [phase, setPhase] = useState<Phase>('waiting')
  const [charges, setCharging] = useState(false)
  const [savesPower, setSavingPower] = useState(false)
  const [fall, setFall] = useState(0)
  const [result, setResult] = useState<TestResultCode>()
  const [load, setLoad] = useState(0)
  const startLevel = useRef(0)
  const isOpen = result === undefined

  const enter = (isPlugged: boolean) =>
    setPhase(isPlugged && params.enableDisconnectionTimeout ? 'unplugging' : 'starting')
  const retry = () => {
    event(SuggestionKind.Retry, {})
    setSavingPower(false)
    enter(charges)
  }

  useProcedure(async signal => {
    const { device, power } = vantrel.api
    const model = readOr('', () => readFrom(device.info, 'model'))
    await watchCharging(
      () => readCharging(vantrel, model),
      signal,
      (isPlugged, isFirst) => {
        setCharging(isPlugged)
        if (isFirst) enter(isPlugged)
      },
      async () => {
        if (!params.checkForPowerSavingMode) return
        const answer = await readOr(undefined, () => power.isPowerSaveModeEnabled())
        setSavingPower(known => answer ?? known)
      },
    )
  })

  useCountdown(phase === 'unplugging' ? params.disconnectionTimeout : undefined, left => {
    if (left <= 0) setPhase('stillPlugged')
    else if (!charges) setPhase('starting')
  })

  // One run of it lasts from the first look at the level to the last, so that the load ends with it.
  const isLoaded = phase === 'starting' || phase === 'draining'
  useProcedure(
    async signal => {
      const wasBluetoothOn = await unlessAborted(signal, isBluetoothOn(vantrel))
      const level = await unlessAborted(signal, readLevel(vantrel))
      if (level < minimumBatteryLevel) {
        await sleep(lookTime, signal)
        return setPhase('low')
      }
      startLevel.current = level
      workHard(vantrel, params, signal)
      if (wasBluetoothOn) whenAborted(signal, borrowSettings(vantrel, { bluetooth: undefined }))
      setPhase('draining')
    },
    isLoaded ? load : null,
  )

  const leftTime = useLoadTime(
    phase === 'draining' ? testRunTime : undefined,
    left => {
      if (left <= 0) setPhase('judged')
      else if (charges) setPhase('interrupted')
      else if (savesPower) setPhase('saving')
    },
    () => {
      setLoad(load + 1)
      setPhase('starting')
    },
  )

  useProcedure(
    async signal => {
      const fallen = startLevel.current - (await unlessAborted(signal, readLevel(vantrel)))
      setFall(fallen)
      setResult(fallen >= batteryDrainThreshold ? TestResultCode.Fail : TestResultCode.Pass)
    },
    phase === 'judged' ? 'judge' : null,
  )

  // What the customer is not asked about goes on by itself.
  const retryIfReady = useEffectEvent(async () => {
    const isReady = phase === 'low' ? (await readLevel(vantrel)) > minimumBatteryLevel : !charges
    if (isReady) retry()
  })
  const isRechecked = forceUserToChargerDevice && (phase === 'low' || phase === 'interrupted')
  useProcedure(
    async signal => {
      while (!signal.aborted) {
        await sleep(lookAgain, signal)
        await retryIfReady()
      }
    },
    isRechecked ? phase : null,
  )
  const isSavedNoMore = phase === 'saving' && !savesPower
  const goOn = useEffectEvent(retry)
  useEffect(() => {
    if (isSavedNoMore) goOn()
  }, [isSavedNoMore])

  const secondsLeft = phase === 'draining' ? Math.max(leftTime, 0) : testRunTime
  const isReconnecting = params.promptReconnection && !charges && !isOpen
  return {
    phase,
    charges,
    isDraining: phase === 'draining',
    /** The whole time until the load begins. */
    leftTime: secondsLeft,
    caption: captionOf(params, secondsLeft),
    /** The result waits until the phone charges again. */
    isReconnecting,
    result: isReconnecting ? undefined : result,
    metaData: { batteryDrained: fall },
    retry,
    skip: () => done(TestResultCode.Skipped),
    abort: () => done(TestResultCode.Aborted),
  }
}

/** Some phones say that a cable is plugged in before they say that they charge. */
async function readCharging(vantrel: VantrelInstance, model: Promise<unknown>): Promise<boolean> {
  const battery = pretended.forDrain()
  if (battery) return battery.isConnected
  for (let attempt = 0; attempt < 5; attempt += 1) {
    const battery = await readBattery(vantrel)
    if (isCharging(battery)) return true
    if (!battery.UsbState) return false
    if (/pixel/i.test(String(await model))) return true
  }
  return isCharging(await readBattery(vantrel))
}

async function readLevel(vantrel: VantrelInstance): Promise<number> {
  const level = pretended.forDrain()?.level ?? Number((await readBattery(vantrel)).Level)
  if (!Number.isFinite(level)) throw new Error('The phone does not tell how full its battery is')
  return level
}

async function isBluetoothOn({ api }: VantrelInstance): Promise<boolean> {
  if (/iphone/i.test(navigator.platform)) return false
  return readOr(false, () => api.connectivity.getBluetoothState())
}

/** Has the phone work hard until the signal aborts. */
function workHard({ api }: VantrelInstance, { testRunTime, drainingElements }: DrainParams, signal: AbortSignal): void {
  const call = api.device.control.execute(null, 'drainBattery', { time: testRunTime * 1000, drainingElements })
  call.promise().catch(error => log('The phone does not work hard', error))
  whenAborted(signal, () => void call.callNotify({ name: 'stop' } as never))
}

/** One text, or another every three seconds. */
function captionOf({ strings, loopBatteryDrainCaption, testRunTime }: DrainParams, leftTime: number): string {
  if (!loopBatteryDrainCaption) return strings.drainingBatteryCaption ?? ''
  const names = Object.keys(strings).filter(name => name.startsWith('drainCaption'))
  const place = Math.floor(testRunTime / 3) - Math.floor(leftTime / 3)
  return strings[names[place % names.length] ?? ''] ?? ''
}
