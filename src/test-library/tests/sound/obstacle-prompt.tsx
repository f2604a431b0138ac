import { TestResultCode } from '#shared'
import type { TestProps } from '../../registry/define-test.ts'
import { TestSnackbar } from '../../widgets/index.ts'
import type { PhoneSoundParams, phoneStrings } from './beeps/beep-params.ts'
import type { Obstacle } from './obstacles.ts'

type Texts = Pick<
  typeof phoneStrings,
  | 'turnUpVolumeMessage'
  | 'turnUpVolumeSubMessage'
  | 'changeMuteModeMessage'
  | 'changeMuteModeSubMessage'
  | 'testSkipButtonHeader'
  | 'testSkipButton'
>

interface ObstaclePromptProps
  extends Pick<TestProps<PhoneSoundParams & { allowSkip: boolean; strings: Texts }>, 'params' | 'done'> {
  obstacle: Obstacle | undefined
}

/** Says what the customer has to do before there is anything to hear. A phone where that can't be done would wait for ever. */
export function ObstaclePrompt({ params, done, obstacle }: ObstaclePromptProps) {
  const { strings, allowSkip } = params
  if (!obstacle || (obstacle === 'headphones' && !allowSkip)) return null
  const [message, submessage, picture] = {
    volume: [strings.turnUpVolumeMessage, strings.turnUpVolumeSubMessage, params.turnUpVolumeImage],
    ringer: [strings.changeMuteModeMessage, strings.changeMuteModeSubMessage, params.changeMuteModeImage],
    // A card tells the rest.
    headphones: [strings.testSkipButtonHeader],
  }[obstacle]
  const skip = () => done(TestResultCode.Skipped)
  return (
    <TestSnackbar
      key={obstacle}
      open
      // A strip has no room for the explanation.
      variant="slideup"
      fullscreen={obstacle !== 'headphones'}
      testParams={params}
      message={message}
      submessage={submessage}
      snackbarGif={picture}
      action={[allowSkip && { type: 'normal', id: 'skip', text: strings.testSkipButton, onClick: skip }]}
    />
  )
}
