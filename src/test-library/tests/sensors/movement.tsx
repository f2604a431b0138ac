/*
 * Feeds `devicemotion` events into a `MovementWatch` and asks it for a verdict every second, for
 * both the accelerometer and the gyroscope test. `useMovement` holds the watch and the result; an
 * undefined result means that the test is still running, and a defined one ends both the listening
 * and the ticking. `useReport` then hands that result to `done`. The two tests differ in which
 * part of the event they read, in their limits and texts, and in whether a sensor that tells only
 * 0 is taken as missing.
 */
import { useEffect, useEffectEvent, useReducer, useState } from 'react'
import { TestResultCode } from '#shared'
import { defineTest, type TestProps } from '../../registry/define-test.ts'
import { everySecond, FullPage, log, ReadOut, useMotion } from '../../widgets/index.ts'
import { MovementState, MovementWatch, type Reading } from './movement-watch.ts'

/**
 * With these numbers the first tick only leaves `Starting`, as 13 is below the 15 seconds left.
 * The second tick judges stillness over all readings so far, and the ticks after it look for
 * movement. Without any, the 17th tick gives the loss.
 */
const time = { timeoutMs: 15_000, calibrationDurationMs: 2000 }
const lieStill = 'Leave your phone alone'
const ofAcceleration = {
  backgroundColor: 'black',
  ...time,
  /** In (m/s²)². */
  minVarianceToPassTest: 1,
  strings: { lieStill, move: 'Now shake your phone' },
}
const ofRotation = {
  backgroundColor: 'white',
  ...time,
  /** In (degrees per second / 10)². */
  minVarianceToPassTest: 5,
  strings: { lieStill, move: 'Now turn your phone' },
}

/** The phone must lie still for two seconds, and then be shaken. */
export const Accelerometer = defineTest({ defaultParams: ofAcceleration, motion: 'devicemotion' }, props => {
  // Gravity adds a constant to each axis while the phone lies still, so it leaves the variance at
  // 0.
  const { result, watch } = useMovement(props, ({ accelerationIncludingGravity: felt }) => [
    felt?.x ?? 0,
    felt?.y ?? 0,
    felt?.z ?? 0,
  ])
  useReport(result, props.done)
  return (
    <FullPage background={props.params.backgroundColor}>
      <ReadOut
        instruction={instruction(watch, props)}
        parts={[
          { lines: axes(['X:', 'Y:', 'Z:'], watch.last) },
          { lines: axes(['varX:', 'varY:', 'varZ:'], watch.variances) },
          { lines: [['State:', watch.state]], isSmall: true },
        ]}
      />
    </FullPage>
  )
})

/** The same by how fast the phone is turned. Phones without the sensor tell nothing, or nothing but 0. */
export const Gyroscope = defineTest({ defaultParams: ofRotation, motion: 'devicemotion' }, props => {
  // Dividing by 10 divides the variance by 100: swings between -30 and 30 degrees per second
  // become -3 and 3, a variance of 9 against the limit of 5.
  const read = ({ rotationRate: rate }: DeviceMotionEvent): Reading => [
    (rate?.alpha ?? 0) / 10,
    (rate?.beta ?? 0) / 10,
    (rate?.gamma ?? 0) / 10,
  ]
  const { result, watch } = useMovement(props, read, true)
  useReport(result, props.done)
  const state = watch.state === MovementState.Starting ? 'CheckingSupport' : MovementState[watch.state]
  return (
    <FullPage background={props.params.backgroundColor}>
      <ReadOut
        instruction={instruction(watch, props)}
        parts={[
          { heading: 'Gyroscope values:', lines: axes(['X:', 'Y:', 'Z:'], watch.last) },
          { heading: 'Variance:', lines: axes(['varX:', 'varY:', 'varZ:'], watch.variances) },
          {
            lines: [
              ['Test State:', state],
              ['Test Result:', result === undefined ? 'Test running' : TestResultCode[result]],
            ],
            isSmall: true,
          },
        ]}
      />
    </FullPage>
  )
})

const instruction = ({ state }: MovementWatch, { params: { strings } }: MovementProps) =>
  state === MovementState.WaitingForMovement ? strings.move : strings.lieStill

type MovementProps = Pick<TestProps<typeof ofAcceleration>, 'params'>

/** Watches the sensor until there is a result. */
function useMovement({ params }: MovementProps, read: (event: DeviceMotionEvent) => Reading, mayBeMissing = false) {
  // Created once and then changed in place, so later changes to the params don't reach it.
  const [watch] = useState(() => new MovementWatch(params, mayBeMissing))
  const [result, setResult] = useState<TestResultCode>()
  const [, redraw] = useReducer((drawn: number) => drawn + 1, 0)
  const isRunning = result === undefined
  const isAllowed = useMotion(
    'devicemotion',
    event => {
      watch.hear(read(event))
      // React can't see that the watch has changed, so each reading has to ask for a new render.
      redraw()
    },
    isRunning,
  )
  // An effect event reads the latest `isAllowed` without restarting the interval. An undefined
  // verdict leaves the test running.
  const judge = useEffectEvent(() => setResult(watch.second(isAllowed)))
  useEffect(() => {
    if (isRunning) return everySecond(() => judge())
  }, [isRunning])
  return { result, watch }
}

function useReport(result: TestResultCode | undefined, done: TestProps['done']): void {
  const report = useEffectEvent(() => {
    if (result === undefined) return
    log('reportTestResult: ', result)
    done(result)
  })
  // Depends on the result alone, so a new `done` from a later render doesn't report it twice.
  useEffect(() => {
    if (result !== undefined) report()
  }, [result])
}

const axes = (labels: [string, string, string], reading: Reading) =>
  labels.map((label, axis): [string, unknown] => [label, reading[axis]])
