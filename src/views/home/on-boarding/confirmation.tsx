import type { ComponentProps } from 'react'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { PromptInfo } from '../../prompts/prompt-info.tsx'

type Prompt = NonNullable<OnBoardingView['input']['prompt']>

interface ConfirmationProps extends Pick<ViewProps<OnBoardingView>, 'event' | 'done'> {
  prompt: Prompt
  Button?: ComponentProps<typeof PromptInfo>['Button']
  onClose(): void
}

/** Asks once more before the customer goes on. Without an icon to close it by, there is only the way on. */
export function Confirmation({ prompt, Button, event, done, onClose }: ConfirmationProps) {
  const report = (action: IntroAction) => {
    const id = promptId(prompt)
    event('confirmationPromptAction', { id: `${id}_action`, action, reportingName: `${id} ${action} Action` })
  }
  return (
    <PromptInfo
      {...prompt}
      Button={Button}
      showCloseButton={prompt.icon !== undefined}
      done={() => {
        report(IntroAction.Continue)
        done({ action: IntroAction.Continue })
      }}
      onClose={() => {
        report(IntroAction.Close)
        onClose()
      }}
    />
  )
}

/** The record of the confirmation coming into sight. */
export function confirmationOpened(prompt: Prompt) {
  const id = promptId(prompt)
  return { id: `${id}_shown`, reportingName: `${id} Shown` }
}

function promptId({ id = 'onboarding_confirmation_prompt' }: Prompt): string {
  return id
}
