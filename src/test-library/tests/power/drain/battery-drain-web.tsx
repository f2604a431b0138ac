import { useEffectEvent, useRef, useState } from 'react'
import { openMedia, SuggestionKind, sleep, TestResultCode, unlessAborted } from '#shared'
import { defineTest } from '../../../registry/define-test.ts'
import {
  getMediaDevices,
  log,
  ResultBar,
  type SnackbarAction,
  TestSnackbar,
  useProcedure,
} from '../../../widgets/index.ts'
import { DrainPage } from './drain-page.tsx'
import { drainParams, type SphereSettings } from './drain-params.ts'
import { lookTime } from './use-drain.ts'
import { useLoadTime } from './use-load-time.ts'
import { readWebBattery, type WebBattery } from './web-battery.ts'

const { disconnectDeviceInstruction, belowMinimumBatteryLevelMessage, drainingBatteryCaption } = drainParams.strings
const defaultParams = {
  /** In percent. The load needs more than that. */
  minimumBatteryLevel: 20,
  /** The fall that fails the test, in percentage points. */
  batteryDrainThreshold: 2,
  /** In seconds. */
  testRunTime: 60,
  promptReconnection: false,
  showSnackBarWhileDraining: true,
  forceWaitForChargerDisconnection: false,
  forceUserToChargerDevice: false,
  showGifsInSnackbar: false,
  background: '#fff',
  disconnectChargerGif: '',
  lowBatteryGif: '',
  disconnectionTimeout: 15,
  drainingElements: { vibration: true, camera: true, rearFlash: true, gps: true, gpuExhaustion: true, bluetooth: true },
  gpuExhaustionProps: {} as Partial<SphereSettings>,
  strings: {
    disconnectDeviceInstruction,
    belowMinimumBatteryLevelMessage,
    drainingBatteryCaption,
    reconnectDeviceInstruction: drainParams.strings.reconnectDeviceInstruction,
    testTimeoutRetryButton: 'Retry',
    testTimeoutSkipButton: 'Skip',
    needToTurnOnBluetooth: 'Please enable bluetooth to continue',
    testTimeoutMessage: drainParams.strings.testTimeoutMessage,
    testTimeoutHeader: 'Test interrupted',
  },
}

type Elements = typeof defaultParams.drainingElements

/** Between two looks at what keeps the test from going on, in milliseconds. */
const lookAgain = 5000

/** The page alone works the phone hard, and reads its battery. */
export const BatteryDrainWeb = defineTest({ defaultParams }, ({ params, done, event }) => {
  const { strings, drainingElements, testRunTime, minimumBatteryLevel } = params
  const [phase, setPhase] = useState<'waiting' | 'plugged' | 'low' | 'draining' | 'judged'>('waiting')
  const [charges, setCharging] = useState(false)
  /** Each load is a new one, also right after another. */
  const [run, setRun] = useState(0)
  const [beginning, setBeginning] = useState(0)
  const [fall, setFall] = useState(0)
  const battery = useRef<WebBattery>(undefined)
  const startLevel = useRef(0)
  const readLevel = () => (battery.current?.level ?? Number.NaN) * 100

  const tryRunning = useEffectEvent(() => {
    const isPlugged = battery.current?.charging ?? false
    setCharging(isPlugged)
    if (phase === 'judged') return
    if (isPlugged) return setPhase('plugged')
    const level = readLevel()
    if (level <= minimumBatteryLevel) return setPhase('low')
    startLevel.current = level
    setRun(run + 1)
    setPhase('draining')
  })
  useProcedure(async signal => {
    battery.current = await unlessAborted(signal, readWebBattery())
    if (!battery.current) return done(TestResultCode.NotSupported)
    battery.current.addEventListener('chargingchange', () => tryRunning(), { signal })
    tryRunning()
  }, beginning)
  const retry = useEffectEvent(() => {
    event(SuggestionKind.Retry, {})
    tryRunning()
  })
  const [isLooking, setLooking] = useState(false)
  useProcedure(
    async signal => {
      await sleep(lookTime, signal)
      setLooking(false)
      retry()
    },
    isLooking ? 'look' : null,
  )
  const isRechecked =
    (phase === 'plugged' && params.forceWaitForChargerDisconnection) ||
    (phase === 'low' && params.forceUserToChargerDevice)
  useProcedure(
    async signal => {
      do await sleep(lookAgain, signal)
      while (battery.current?.charging || readLevel() <= minimumBatteryLevel)
      retry()
    },
    isRechecked ? phase : null,
  )

  const isDraining = phase === 'draining'
  useProcedure(signal => workHard(drainingElements, signal), isDraining ? run : null)
  const leftTime = useLoadTime(
    isDraining ? testRunTime : undefined,
    left => {
      if (left > 1) return
      // Fractions are not exact: 57 less 55 would come out as a little less than 2.
      setFall(Number((startLevel.current - readLevel()).toFixed(6)))
      setPhase('judged')
    },
    () => {
      setPhase('waiting')
      setBeginning(beginning + 1)
    },
  )

  const isReconnecting = phase === 'judged' && params.promptReconnection && !charges && !params.skipTestPassNotification
  const result = fall >= params.batteryDrainThreshold ? TestResultCode.Fail : TestResultCode.Pass
  const retryAction = {
    type: 'normal',
    id: 'retry',
    text: strings.testTimeoutRetryButton,
    main: true,
    onClick: () => setLooking(true),
  }
  const skip = () => done(TestResultCode.Skipped)
  const skipAction = { type: 'normal', id: 'skip', text: strings.testTimeoutSkipButton, onClick: skip }
  const picture = { plugged: params.disconnectChargerGif || './images/DisconnectionGIF.gif', low: params.lowBatteryGif }
  const prompt = {
    waiting: undefined,
    plugged: {
      message: strings.disconnectDeviceInstruction,
      submessage: strings.disconnectDeviceInstructionSubMessage,
      picture: picture.plugged,
      action: params.forceWaitForChargerDisconnection ? [] : [skipAction],
    },
    low: {
      message: strings.belowMinimumBatteryLevelMessage,
      submessage: strings.belowMinimumBatteryLevelSubMessage,
      picture: picture.low,
      action: params.forceUserToChargerDevice ? [] : [retryAction, skipAction],
    },
    draining: params.showSnackBarWhileDraining ? { action: [skipAction] } : undefined,
    judged: isReconnecting ? { message: strings.reconnectDeviceInstruction, action: [] } : undefined,
  }[phase]
  return (
    <DrainPage
      params={params}
      isDraining={isDraining}
      hasSpheres={drainingElements.gpuExhaustion}
      caption={strings.drainingBatteryCaption}
      leftTime={leftTime}
      picture={params.showGifsInSnackbar ? undefined : prompt?.picture}
    >
      {prompt && !isLooking && (
        <TestSnackbar
          key={phase}
          open
          testParams={params}
          message={prompt.message}
          submessage={prompt.submessage}
          snackbarGif={(params.showGifsInSnackbar && prompt.picture) || undefined}
          action={prompt.action as SnackbarAction[]}
        />
      )}
      <ResultBar
        params={params}
        done={done}
        result={phase === 'judged' && !isReconnecting ? result : undefined}
        metaData={{ batteryDrained: fall }}
      />
    </DrainPage>
  )
})

/** Between two requests for the phone's position, in milliseconds. */
const positionPeriod = 20

/** Whatever a page can do to empty the battery, until the signal aborts. What the phone refuses is left out. */
async function workHard(elements: Elements, signal: AbortSignal): Promise<void> {
  if (elements.camera) void light(elements.rearFlash, signal).catch(error => log('The camera stays closed', error))
  if (elements.gps) void locate(signal)
  while (elements.vibration) {
    navigator.vibrate?.(1000)
    await sleep(1000, signal)
  }
}

async function light(hasFlash: boolean, signal: AbortSignal): Promise<void> {
  const video = { facingMode: ['user', 'environment'], width: { ideal: 1920 }, height: { ideal: 1080 } }
  const stream = await openMedia({ video }, signal, getMediaDevices())
  const torch = { advanced: [{ torch: true } as MediaTrackConstraintSet] }
  if (hasFlash) await stream.getVideoTracks()[0]?.applyConstraints(torch)
}

async function locate(signal: AbortSignal): Promise<void> {
  const ignore = () => {}
  while (!signal.aborted) {
    navigator.geolocation?.getCurrentPosition(ignore, ignore)
    await sleep(positionPeriod, signal)
  }
}
