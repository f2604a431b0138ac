import { Box } from '@mui/material'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { VantrelInstance } from '#device'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest, type TestProps } from '../../registry/define-test.ts'
import {
  FullPage,
  Image,
  imageResources,
  log,
  ResultBar,
  TestSnackbar,
  useCountdown,
  useMotion,
  useProcedure,
  useReturns,
} from '../../widgets/index.ts'
import { phoneStrings } from '../sound/beeps/beep-params.ts'
import { ObstaclePrompt } from '../sound/obstacle-prompt.tsx'
import { type Obstacle, openObstacles } from '../sound/obstacles.ts'

const defaultParams = {
  calibrationTime: { min: 5, max: 10 },
  calibrationDuration: 5,
  /** In tenths of m/s², along any axis. */
  accelerometerMargin: 1,
  /** In seconds. */
  testTimeout: 20,
  /** In seconds. */
  manualVibrationDuration: 5,
  /** Vibration and pause in turn, in milliseconds. */
  vibrationPattern: [2000, 1000, 1000, 1000, 2000],
  testOnDeviceIcon: '',
  manualTestOnDeviceIcon: '',
  strings: {
    testTitle: 'Vibration test',
    testDescription: "Tests device's vibration functionality",
    retailInstructions: 'Calibrating sensor, place the device on the table and refrain from moving it until test ends',
    retailInstructions01: 'Testing Vibration functionality...',
    snackbarProgress1: 'Calibrating...',
    snackbarProgress2: 'Vibrating...',
    manualRetailInstructions: 'Hold the device to identify vibration',
    snackbarResultQuestion: 'Did the device vibrate?',
    snackbarResultPassButton: 'Yes',
    snackbarResultFailButton: 'No',
  },
}

interface PhaseProps extends Pick<TestProps<typeof defaultParams>, 'params' | 'vantrel'> {
  decide(result: TestResultCode): void
}

/** The phone vibrates, and feels it by itself. One that can't tell has the customer say so. */
export const Vibration = defineTest({ defaultParams, motion: 'devicemotion' }, ({ params, vantrel, done }) => {
  const { strings, skipTestPassNotification } = params
  const { classes } = useStyles()
  // Some phones that are muted vibrate for no page, and say that they do.
  const [isReady, setReady] = useState(!('vibrate' in navigator))
  const [obstacle, setObstacle] = useState<Obstacle>()
  // Browsers end a vibration with the page.
  const returns = useReturns()
  const [isManual, setManual] = useState(false)
  const [result, setResult] = useState<TestResultCode>()
  useProcedure(
    async signal => {
      await openObstacles(vantrel, signal, setObstacle).ensureDeviceIsNotMuted()
      setReady(true)
    },
    isReady ? null : 0,
  )
  const hasNoAnswer = result === TestResultCode.Skipped && !skipTestPassNotification
  const phase = { params, vantrel, decide: setResult }
  return (
    <FullPage background="#fff" className={classes.page}>
      <Markup component="h1" variant="h2" className={classes.title} html={strings.testTitle} />
      <Image
        src={
          isManual
            ? params.manualTestOnDeviceIcon || imageResources.vibrationIcon
            : params.testOnDeviceIcon || imageResources.autoTestBackground
        }
        alt="test icon"
        className={classes.picture}
      />
      {isReady &&
        result === undefined &&
        (isManual ? (
          <AskedPhase key={returns} {...phase} />
        ) : (
          <MeasuredPhase key={returns} {...phase} onUnknown={() => setManual(true)} />
        ))}
      <ObstaclePrompt
        params={{ ...params, allowSkip: true, strings: { ...phoneStrings, ...strings } }}
        done={done}
        obstacle={obstacle}
      />
      <ResultBar params={params} done={done} result={hasNoAnswer ? undefined : result} />
      <TestSnackbar
        testEnd
        open={hasNoAnswer}
        testParams={params}
        message={strings.skipTest}
        onContinue={() => done(TestResultCode.Skipped)}
      />
    </FullPage>
  )
})

type Reading = [x: number, y: number, z: number]

/** The phone's own sensor decides. Where it says nothing, nobody knows yet. */
function MeasuredPhase({ params, vantrel, decide, onUnknown }: PhaseProps & { onUnknown(): void }) {
  const { vibrationPattern, accelerometerMargin, testTimeout } = params
  const first = useRef<Reading>(undefined)
  const felt = useRef({ all: 0, strong: 0 })
  useAcceleration(reading => {
    first.current ??= reading
    const start = first.current
    felt.current.all += 1
    if (reading.some((value, axis) => Math.abs(value - (start[axis] ?? 0)) * 10 > accelerometerMargin)) {
      felt.current.strong += 1
    }
  })
  useVibration(vantrel, vibrationPattern)
  const duration = lengthOf(vibrationPattern) / 1000
  const left = useCountdown(duration, left => {
    const { all, strong } = felt.current
    if (left <= 0 && all === 0) onUnknown()
    else if (left <= 0) decide(strong >= all / 10 ? TestResultCode.Pass : TestResultCode.Fail)
    else if (duration - left >= testTimeout) decide(TestResultCode.Skipped)
  })
  return <Told params={params} seconds={left} text={params.strings.snackbarProgress2} />
}

/** The customer holds the phone and decides. */
function AskedPhase({ params, vantrel, decide }: PhaseProps) {
  const { strings, manualVibrationDuration, testTimeout } = params
  const [isOver, setOver] = useState(false)
  useVibration(vantrel, manualVibrationDuration * 1000)
  const left = useCountdown(testTimeout, left => {
    if (testTimeout - left >= manualVibrationDuration) setOver(true)
    if (left <= 0) decide(TestResultCode.Skipped)
  })
  if (!isOver) {
    const seconds = manualVibrationDuration - (testTimeout - left)
    return <Told params={params} seconds={seconds} text={strings.manualRetailInstructions} />
  }
  const answer = (id: string, text: string, result: TestResultCode) =>
    ({ type: 'normal', id, text, main: result === TestResultCode.Pass, onClick: () => decide(result) }) as const
  return (
    <Told
      params={params}
      seconds={left}
      text={strings.snackbarResultQuestion}
      action={[
        answer('noVibration', strings.snackbarResultFailButton, TestResultCode.Fail),
        answer('vibration', strings.snackbarResultPassButton, TestResultCode.Pass),
      ]}
    />
  )
}

interface ToldProps extends Pick<PhaseProps, 'params'> {
  seconds: number
  text: string
  action?: Parameters<typeof TestSnackbar>[0]['action']
}

/** What happens now, after the seconds that are left for it. */
function Told({ params, seconds, text, action }: ToldProps) {
  const { classes } = useStyles()
  const borderColor = params.snackbarOptions.mainTextColor
  return (
    <TestSnackbar
      open
      testParams={params}
      message={
        <Box className={classes.told}>
          {seconds > 0 && (
            <span role="timer" className={classes.seconds} style={borderColor ? { borderColor } : {}}>
              {Math.ceil(seconds)}
            </span>
          )}
          <Markup component="span" html={text} />
        </Box>
      }
      {...(action && { action })}
    />
  )
}

const lengthOf = (pattern: number | number[]) => [pattern].flat().reduce((sum, part) => sum + part, 0)

/** The phone vibrates as long as the component is there. Phones whose pages can't do it do so by themselves. */
function useVibration(vantrel: VantrelInstance, pattern: number | number[]): void {
  useEffect(() => {
    if (navigator.vibrate?.(pattern)) return () => void navigator.vibrate(0)
    const call = vantrel.api.audio.vibrateDevice(lengthOf(pattern))
    call.promise().catch(error => log('Failed call vibration from vantrel!', error))
    return () => void call.callStop()
  }, [vantrel, pattern])
}

interface AccelerationSensor extends EventTarget {
  x?: number
  y?: number
  z?: number
  start(): void
  stop(): void
}

/** Hears how the phone is accelerated, in m/s²: from the sensor where pages can read it, else from the page's events. */
function useAcceleration(onReading: (reading: Reading) => void): void {
  const hear = useEffectEvent(onReading)
  useEffect(() => {
    const sensor = startSensor()
    const listener = () => sensor && hear([sensor.x ?? 0, sensor.y ?? 0, sensor.z ?? 0])
    sensor?.addEventListener('reading', listener)
    return () => {
      sensor?.removeEventListener('reading', listener)
      sensor?.stop()
    }
  }, [])
  useMotion(
    'devicemotion',
    ({ accelerationIncludingGravity: felt }) => felt && onReading([felt.x ?? 0, felt.y ?? 0, felt.z ?? 0]),
    !('Accelerometer' in window),
  )
}

/** Nothing where there is none, or the page may not read it. */
function startSensor(): AccelerationSensor | undefined {
  const { Accelerometer: Sensor } = window as { Accelerometer?: new (settings: object) => AccelerationSensor }
  if (!Sensor) return undefined
  try {
    const sensor = new Sensor({ frequency: 10 })
    sensor.start()
    return sensor
  } catch (error) {
    log('isFallbackSensor = True', error)
    return undefined
  }
}

const useStyles = makeStyles({ name: 'Vibration' })(({ spacing }) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    boxSizing: 'border-box',
    padding: spacing(10, 3, 16),
    color: '#000',
  },
  title: { margin: 0, textAlign: 'center' },
  picture: { width: 160, minHeight: 80, margin: 'auto' },
  told: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  seconds: {
    minWidth: 24,
    padding: spacing(0.25, 0.75),
    border: '1px solid',
    borderRadius: 8,
    textAlign: 'center',
    fontVariantNumeric: 'tabular-nums',
  },
}))
