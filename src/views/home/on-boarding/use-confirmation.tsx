import { type ComponentProps, useState } from 'react'
import type { OnBoardingView } from '#contracts/home'
import { IntroAction } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { PromptInfo } from '../../prompts/prompt-info.tsx'

/**
 * The way on from an introduction. Where there is a prompt, it asks once more before that; without an icon to close it by, it has
 * only the way on.
 */
export function useConfirmation(
  { prompt, event, done }: ViewProps<OnBoardingView>,
  Button?: ComponentProps<typeof PromptInfo>['Button'],
) {
  const [isOpen, setOpen] = useState(false)
  const id = prompt?.id ?? 'onboarding_confirmation_prompt'
  const report = (action: IntroAction) =>
    event('confirmationPromptAction', { id: `${id}_action`, action, reportingName: `${id} ${action} Action` })
  return {
    goOn() {
      if (!prompt) return done({ action: IntroAction.Continue })
      setOpen(true)
      event('confirmationPromptOpen', { id: `${id}_shown`, reportingName: `${id} Shown` })
    },
    confirmation: isOpen && prompt && (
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
          setOpen(false)
        }}
      />
    ),
  }
}
