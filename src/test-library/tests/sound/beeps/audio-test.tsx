/*
 * Registers two counting quizzes, one for beeps and one for vibrations, that share one component
 * and differ in their default parameters alone. The hook supplies the count, the answers, the play
 * function and whatever obstacle currently stands in the way. The component turns that obstacle
 * into either a request beside the quiz or a screen in its place.
 */
import { TestResultCode } from '#shared'
import { defineTest, type TestProps } from '../../../registry/define-test.ts'
import { ListeningQuiz } from '../../../widgets/index.ts'
import { beepParams, type PhoneSoundParams, phoneStrings, vibrationParams, vibrationStrings } from './beep-params.ts'
import { useBeeps } from './use-beeps.ts'

const defaultParams = {
  ...beepParams,
  /** Colours of the theme for the buttons, or "default". */
  colorVariant: { continueButton: 'default', retryButton: 'default' },
  /** Whoever counted right is asked whether the beeps were clear, too. */
  hasQualityQuestion: false,
  strings: phoneStrings,
}

type Params = typeof defaultParams & PhoneSoundParams

/** Has the customer count what the phone lets them hear or feel. */
function CountingTest({ params, vantrel, done, event }: TestProps<Params>) {
  const { strings, hasQualityQuestion, colorVariant } = params
  const { count, options, obstacle, play } = useBeeps({ params, vantrel, done })
  // Keyed by obstacle, so that `requests[obstacle]` finds its texts. Headphones have no entry
  // here: they are filtered out before the lookup and go to `instead`.
  const requests = {
    volume: {
      message: strings.turnUpVolumeMessage,
      submessage: strings.turnUpVolumeSubMessage,
      snackbarGif: params.turnUpVolumeImage,
    },
    ringer: {
      message: strings.changeMuteModeMessage,
      submessage: strings.changeMuteModeSubMessage,
      snackbarGif: params.changeMuteModeImage,
    },
  }
  return (
    <ListeningQuiz
      params={params}
      done={done}
      event={event}
      play={play}
      options={options.map(String)}
      correct={options.indexOf(count)}
      areShort
      colors={colorVariant}
      request={obstacle && obstacle !== 'headphones' ? requests[obstacle] : undefined}
      instead={
        obstacle === 'headphones'
          ? { title: strings.waitForHeadphonesCaption, image: params.waitingForHeadphonesImage }
          : undefined
      }
      question={
        hasQualityQuestion
          ? {
              text: strings.qualityQuestionCaption,
              answers: [
                { text: strings.testQualityPass, result: TestResultCode.Pass },
                { text: strings.testQualityFail, result: TestResultCode.Fail },
              ],
            }
          : undefined
      }
    />
  )
}

export const AudioTest = defineTest<Params>({ defaultParams }, CountingTest)

/**
 * Later spreads win: the vibration captions replace the beep ones, while the volume, mute and
 * quality texts of `phoneStrings` remain. `strings` must be merged by itself, since a spread of
 * the outer object would replace it whole.
 */
export const VibrationTest = defineTest<Params>(
  { defaultParams: { ...defaultParams, ...vibrationParams, strings: { ...phoneStrings, ...vibrationStrings } } },
  CountingTest,
)
