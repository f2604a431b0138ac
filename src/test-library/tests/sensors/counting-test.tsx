import { useEffectEvent, useState } from 'react'
import type { VantrelInstance } from '#device'
import { TestResultCode } from '#shared'
import type { TestProps } from '../../registry/define-test.ts'
import {
  FullPage,
  log,
  ProgressContainer,
  ReadOut,
  ResultBar,
  TestSnackbar,
  untilOver,
  useCountdown,
  useProcedure,
  useReturns,
} from '../../widgets/index.ts'

/** What the phone has just told. */
export interface Sign<Value> {
  value: Value
  /** Whether it is one more of what the test counts. */
  counts: boolean
}

interface CountingParams {
  /** Of the first phase, in milliseconds. The second is half as long. */
  timeoutMs: number
  strings: { mainInstructions: string; timeoutMessage: string }
}

/** A test that counts signs of the phone. */
export interface CountingKind<Params extends CountingParams, Value> {
  needed(params: Params): number
  /** Starts to listen for so many milliseconds. */
  listen(
    vantrel: VantrelInstance,
    durationMs: number,
    hear: (sign: Sign<Value>) => void,
  ): { promise(): Promise<unknown>; callStop(): unknown }
  /** What the test waits for once the phone has told anything at all, or so many seconds have passed. */
  waiting: { state: string; afterSeconds?: number }
  /** The result when the phone tells nothing because it can't. Without one the time just runs out. */
  onFailure?: { result: TestResultCode; isReportedAtOnce: boolean }
  /** The result when the second phase is over, too. */
  lost: TestResultCode
  /** What comes with the last second comes too late. */
  isStrict?: boolean
  /** Shows its result even where configuration wants it reported in silence. */
  isNeverSilent?: boolean
  /** Where results are silent, the first phase is the only one. */
  hasOnePhaseInSilence?: boolean
  background(params: Params, value: Value | undefined): string
  lines(params: Params, value: Value | undefined, count: number): [label: string, value: unknown][]
}

type CountingTestProps<Params extends CountingParams, Value> = TestProps<Params> & { kind: CountingKind<Params, Value> }

/** Counts signs of the phone until there are enough. Customers who need longer get half the time once more. */
export function CountingTest<Params extends CountingParams, Value>(props: CountingTestProps<Params, Value>) {
  const { kind, params, vantrel, done } = props
  const { strings, timeoutMs } = params
  const isSilent = !kind.isNeverSilent && params.skipTestPassNotification
  const [isSecond, setSecond] = useState(false)
  const [result, setResult] = useState<TestResultCode>()
  const [value, setValue] = useState<Value>()
  const [count, setCount] = useState(0)
  const [isChecking, setChecking] = useState(true)
  const isRunning = result === undefined
  const duration = isSecond ? Math.floor(timeoutMs / 2) : timeoutMs

  const hear = (sign: Sign<Value>) => {
    setChecking(false)
    setValue(() => sign.value)
    if (sign.counts) setCount(counted => counted + 1)
  }
  const fail = useEffectEvent((error: unknown) => {
    log('promise rejected ', error)
    if (!isChecking || !kind.onFailure) return
    const { result, isReportedAtOnce } = kind.onFailure
    if (isReportedAtOnce) done(result)
    else setResult(result)
  })
  const returns = useReturns()
  useProcedure(
    async signal => {
      const stream = kind.listen(vantrel, duration, sign => signal.aborted || hear(sign))
      await untilOver(stream, signal).catch(fail)
    },
    isRunning ? `${duration} ${returns}` : null,
  )

  const leftTime = useCountdown(isRunning ? duration / 1000 : undefined, left => {
    const { afterSeconds = Infinity } = kind.waiting
    if (left <= duration / 1000 - afterSeconds) setChecking(false)
    const isLate = left <= -1
    if (count >= kind.needed(params) && !(kind.isStrict && isLate)) setResult(TestResultCode.Pass)
    else if (isLate) endPhase()
  })
  function endPhase(): void {
    if (isSecond || (isSilent && kind.hasOnePhaseInSilence)) setResult(isSecond ? kind.lost : TestResultCode.Timeout)
    else if (isSilent) setSecond(true)
    else setResult(TestResultCode.Timeout)
  }
  const goOn = () => {
    setSecond(true)
    setResult(undefined)
  }

  const isAsking = result === TestResultCode.Timeout && !isSecond && !isSilent
  const state = isRunning ? (isChecking ? 'CheckingHardwareSupport' : kind.waiting.state) : 'Done'
  return (
    <FullPage background={kind.background(params, value)}>
      <ReadOut
        instruction={isRunning ? strings.mainInstructions : undefined}
        progress={{ done: count, needed: kind.needed(params) }}
        parts={[
          { lines: kind.lines(params, value, count) },
          {
            lines: [
              ['Test State:', state],
              ['Test Result:', isRunning ? 'Test running' : TestResultCode[result]],
            ],
            isSmall: true,
          },
        ]}
      />
      {isRunning && <ProgressContainer seconds={leftTime} />}
      <TestSnackbar
        open={isAsking}
        testParams={params}
        message={strings.timeoutMessage}
        action={[{ type: 'normal', id: 'continue', text: strings.continue, main: true, onClick: goOn }]}
      />
      <ResultBar params={params} done={done} result={isAsking ? undefined : result} isSilent={isSilent} />
    </FullPage>
  )
}
