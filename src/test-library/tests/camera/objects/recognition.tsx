import { type ReactNode, type RefObject, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { SuggestionKind, TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import type { TestProps } from '../../../registry/define-test.ts'
import { FullPage, Image, type SnackbarAction, TestCard, TestSnackbar, useCountdown } from '../../../widgets/index.ts'
import type { RecognitionParams, recognitionStrings } from './recognition-params.ts'
import { type FoundObject, useObjectSearch } from './use-object-search.ts'

type Props = TestProps<RecognitionParams & { strings: typeof recognitionStrings }>

/** Where the test stands, for the pages that show it. */
export interface Recognition {
  video: RefObject<HTMLVideoElement | null>
  /** The camera and the model are ready. */
  isLooking: boolean
  found: FoundObject[]
  /** The last object is shown until the customer goes on. */
  isShowingObject: boolean
  leftTime: number
  result: TestResultCode.Pass | TestResultCode.Fail | undefined
  /** Goes on, to the next object or to the result. */
  next(): void
  /** Forgets what was found. */
  startOver(): void
  /** Another try after the time was up, with what was found. */
  retry(): void
}

interface RecognitionTestProps extends Props {
  /** Each object is shown until the customer goes on. */
  isGuided: boolean
  /** Offered all the time. */
  skip?: SnackbarAction | false
  canSkipAfterTimeout?: boolean
  children(recognition: Recognition): ReactNode
}

/** Has the customer point the camera at things until enough of them are recognised. */
export function RecognitionTest({
  isGuided,
  skip = false,
  canSkipAfterTimeout = true,
  children,
  ...props
}: RecognitionTestProps) {
  const { params, vantrel, done, event } = props
  const { strings, numberOfObjectsToFind } = params
  const { classes } = useStyles()
  const [run, setRun] = useState(0)
  const [isShowingObject, setShowingObject] = useState(false)
  const [timeouts, setTimeouts] = useState(0)
  const [isAsking, setAsking] = useState(false)
  const [result, setResult] = useState<Recognition['result']>()
  const isOpen = result === undefined
  const finish = (outcome: TestResultCode.Pass | TestResultCode.Fail) => {
    if (params.skipTestPassNotification) done(outcome)
    else setResult(outcome)
  }

  const search = useObjectSearch({
    params,
    vantrel,
    run,
    isPaused: isShowingObject || isAsking || !isOpen,
    onFound(count) {
      const isLast = count >= numberOfObjectsToFind
      if (isLast && (!isGuided || params.skipTestPassNotification)) finish(TestResultCode.Pass)
      else setShowingObject(isGuided)
    },
    onUnsupported: () => done(TestResultCode.NotSupported),
  })
  const { found, camera } = search
  const isLooking = camera === 'open' && search.hasModel
  const isRefused = camera === 'refused'
  const { showFailAndContinueButton: canOnlyFail, showPermissionRetryButton: canRetry } = params
  const isStuck = isRefused && isOpen && !skip && !canOnlyFail && !canRetry
  // With all objects found there is nothing left to hurry for.
  const isSearching = isLooking && !isAsking && isOpen && found.length < numberOfObjectsToFind
  const leftTime = useCountdown(isSearching || isStuck ? params.testTimeout / 1000 : undefined, left => {
    if (left > 0) return
    if (isStuck) return finish(TestResultCode.Fail)
    setTimeouts(timeouts + 1)
    if (params.allowTimeoutRetry && timeouts < params.maxTimeoutRetries) setAsking(true)
    else finish(TestResultCode.Fail)
  })
  const retry = () => {
    event(SuggestionKind.Retry, {})
    setResult(undefined)
    setRun(run + 1)
  }

  const fail = { type: 'normal', onClick: () => done(TestResultCode.Fail) } as const
  return (
    <FullPage background={params.background}>
      {camera === 'opening' && (
        <TestCard
          redesigned
          appendCardContainerClass="cameraObjectRecognition"
          content={
            <div className={classes.loading} aria-live="polite">
              <Image src={params.gifImage} style={{ width: 190, height: 190 }} />
              <Markup component="h1" variant="h4" html={strings.testLoadingText} />
              <Markup component="p" html={strings.testLoadingDescription} />
            </div>
          }
        />
      )}
      {/* The picture needs its place on the page before the camera is open. */}
      <div className={classes.content} hidden={(camera !== 'open' && isOpen) || isAsking}>
        {children({
          ...search,
          isLooking,
          isShowingObject,
          leftTime,
          result,
          retry,
          next() {
            setShowingObject(false)
            if (found.length >= numberOfObjectsToFind) finish(TestResultCode.Pass)
          },
          startOver() {
            search.forget()
            setShowingObject(false)
          },
        })}
      </div>
      <TestSnackbar
        open={isAsking}
        testParams={params}
        message={strings.testTimeoutMessage}
        submessage={strings.testTimeoutSubMessage}
        action={[
          canSkipAfterTimeout && {
            type: 'normal',
            id: 'skip',
            text: strings.skipTest,
            onClick: () => done(TestResultCode.Aborted),
          },
          { type: 'normal', id: 'retry', text: strings.retryTest, main: true, onClick: () => setAsking(false) },
        ]}
      />
      <TestSnackbar
        open={skip !== false && !isRefused && !isAsking && isOpen}
        testParams={params}
        message={strings.testSkipButtonHeader}
        action={[skip]}
      />
      <TestSnackbar
        open={isRefused && isOpen}
        testParams={params}
        message={strings.testPermissionsInstruction}
        action={[
          skip,
          canOnlyFail && { ...fail, id: 'fail', text: strings.failCaption },
          !canOnlyFail && canRetry && { ...fail, id: 'abort', text: strings.cancel },
          !canOnlyFail &&
            canRetry && { type: 'normal', id: 'retry', text: strings.doneCaption, main: true, onClick: retry },
        ]}
      />
    </FullPage>
  )
}

const useStyles = makeStyles({ name: 'CameraRecognitionPage' })(({ spacing }) => ({
  loading: { display: 'grid', justifyItems: 'center', gap: spacing(1), textAlign: 'center', '& > *': { margin: 0 } },
  content: { height: '100%' },
}))
