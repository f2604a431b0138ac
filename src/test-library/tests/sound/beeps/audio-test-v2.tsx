/*
 * Plays a number of beeps or vibrations and asks the customer how many there were. `useBeeps`
 * supplies the count, the options, any obstacle and the `play` function; the component moves from
 * playing to the question and then to a result. The clock runs only during the question. A wrong
 * tap fails at once, while a right one passes or, if the params ask for it, first opens a question
 * about quality. Both exported tests share the component and differ only in their defaults.
 */
import { Button, ButtonBase } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TestResultCode } from '#shared'
import { Markup } from '#views/widgets'
import { defineTest, type TestProps } from '../../../registry/define-test.ts'
import {
  FullPage,
  Image,
  imageResources,
  ProgressContainerV2,
  ResultBar,
  TestCard,
  TimingCaption,
  takeFocus,
  useCountdown,
  useIsAway,
  useProcedure,
} from '../../../widgets/index.ts'
import { ObstaclePrompt } from '../obstacle-prompt.tsx'
import { beepParams, type PhoneSoundParams, phoneStrings, vibrationParams, vibrationStrings } from './beep-params.ts'
import { useBeeps } from './use-beeps.ts'

/**
 * Later entries win, so the values given here replace those of the same name in `beepParams` and
 * `phoneStrings`.
 */
const defaultParams = {
  ...beepParams,
  testTimeout: 30_000,
  instructionImage: imageResources.speaker,
  gifImage: imageResources.loadingGif,
  stopwatchIcon: imageResources.stopwatch,
  qualityQuestionYes: imageResources.thumbUp,
  qualityQuestionNo: imageResources.thumbDown,
  hasQualityQuestion: false,
  strings: {
    ...phoneStrings,
    testDescriptionCaption: 'to allow us measure it’s functionality',
    congrats: '',
    timingCaption: 'About 30 sec',
  },
}

type Params = typeof defaultParams & PhoneSoundParams

/** The same count in a newer look, in which a tap on a number answers at once. */
function CountingTestV2({ params, vantrel, done }: TestProps<Params>) {
  const { strings, hasQualityQuestion, useVibration } = params
  const { classes } = useStyles()
  const { count, options, obstacle, play } = useBeeps({ params, vantrel, done })
  // Starts as true, so playing begins without a press.
  const [isPlaying, setPlaying] = useState(true)
  const [isRight, setRight] = useState(false)
  // Once set, it closes both cards and stops the clock; the `ResultBar` takes over from there.
  const [result, setResult] = useState<TestResultCode>()
  const isOpen = result === undefined
  const seconds = params.testTimeout / 1000
  // Browsers end a vibration with the page.
  const isCutOff = useIsAway() && useVibration
  // When a vibration is cut off, the second argument turns to null, and back to 0 on the return.
  // As `isPlaying` is still true then, `play` is called again. Sound keeps its 0 while the
  // customer is away.
  useProcedure(
    async signal => {
      await play(signal)
      // Has to wait for `play`, as it swaps the card for the question and starts the clock.
      setPlaying(false)
    },
    isPlaying && !isCutOff ? 0 : null,
  )
  // Playing takes none of the customer's time, and `disableTimeout` leaves the question open
  // without limit.
  const isTimed = isOpen && !isPlaying && !params.disableTimeout
  // Fails below 0 and not at 0, so the last second can still be used.
  const left = useCountdown(isTimed ? seconds : undefined, left => left < 0 && setResult(TestResultCode.Fail))

  // If the count is 3 and quality is asked, a tap on 3 opens the thumbs and sets no result yet.
  // The numbers stay active beside them, so a tap on 4 still fails the test.
  const answer = (option: number) => {
    if (option === count && hasQualityQuestion) setRight(true)
    else setResult(option === count ? TestResultCode.Pass : TestResultCode.Fail)
  }
  // The two cards exclude each other through `isPlaying`, and neither is shown once there is a
  // result.
  return (
    <FullPage background={params.background} className={classes.page}>
      {isOpen && isPlaying && (
        <TestCard
          redesigned
          appendCardContainerClass={useVibration ? 'vibrationCardContainer' : 'AudioCardContainer'}
          {...(obstacle === 'headphones'
            ? { image: params.waitingForHeadphonesImage, title: strings.waitForHeadphonesCaption }
            : {
                image: useVibration ? params.gifImage : params.instructionImage,
                title: strings.testInstructionsCaption,
                content: (
                  <>
                    <Markup component="p" className={classes.text} html={strings.testDescriptionCaption} />
                    {useVibration && strings.timingCaption && (
                      <TimingCaption
                        text={strings.timingCaption}
                        icon={params.stopwatchIcon}
                        style={{ margin: 'auto' }}
                      />
                    )}
                  </>
                ),
              })}
        />
      )}
      {isOpen && !isPlaying && (
        <TestCard
          redesigned
          appendCardContainerClass="AudioCardContainer"
          image={params.instructionImage}
          title={strings.testCaption}
          titleRef={takeFocus}
          congrats={strings.congrats}
          content={
            <>
              <div className={classes.options}>
                {options.map(option => (
                  <Button
                    key={option}
                    variant={isRight && option === count ? 'contained' : 'outlined'}
                    className={classes.option}
                    onClick={() => answer(option)}
                  >
                    {option}
                  </Button>
                ))}
              </div>
              {isRight && (
                <section aria-live="polite" className={classes.question}>
                  <Markup component="h2" variant="h4" className={classes.text} html={strings.qualityQuestionCaption} />
                  <div className={classes.thumbs}>
                    <Thumb
                      picture={params.qualityQuestionYes}
                      text={strings.testQualityPass}
                      onClick={() => setResult(TestResultCode.Pass)}
                    />
                    <Thumb
                      picture={params.qualityQuestionNo}
                      text={strings.testQualityFail}
                      onClick={() => setResult(TestResultCode.Fail)}
                    />
                  </div>
                </section>
              )}
            </>
          }
        />
      )}
      <ProgressContainerV2 seconds={isTimed ? left : seconds} showTimer={isOpen && !params.disableTimeout} />
      <ObstaclePrompt params={params} done={done} obstacle={obstacle} />
      <ResultBar params={params} done={done} result={result} />
    </FullPage>
  )
}

/**
 * The button holds only a picture, so the text becomes its label for screen readers.
 */
function Thumb({ picture, text, onClick }: { picture: string; text: string; onClick(): void }) {
  const { classes } = useStyles()
  return (
    <ButtonBase focusRipple className={classes.thumb} aria-label={text} onClick={onClick}>
      <Image src={picture} className={classes.thumbPicture} />
    </ButtonBase>
  )
}

export const AudioTestV2 = defineTest<Params>({ defaultParams }, CountingTestV2)

/**
 * A spread replaces `strings` as a whole, so the two sets are merged by hand. Otherwise the
 * captions that vibration doesn't change would be lost.
 */
export const VibrationTestV2 = defineTest<Params>(
  {
    defaultParams: {
      ...defaultParams,
      ...vibrationParams,
      strings: { ...defaultParams.strings, ...vibrationStrings },
    },
  },
  CountingTestV2,
)

/**
 * Defined below the components that use it, which works because they call it only when they
 * render, after the module has been evaluated.
 */
const useStyles = makeStyles({ name: 'AudioTestV2' })(({ spacing }) => ({
  page: { boxSizing: 'border-box', paddingBottom: spacing(14) },
  text: { margin: 0, textAlign: 'center' },
  options: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: spacing(2) },
  option: { minHeight: 64, fontSize: '1.5rem' },
  question: { display: 'flex', flexDirection: 'column', gap: spacing(2) },
  thumbs: { display: 'flex', justifyContent: 'center', gap: spacing(4) },
  thumb: { padding: spacing(1.5), borderRadius: 16, border: '1px solid currentColor' },
  thumbPicture: { width: 40, height: 40 },
}))
