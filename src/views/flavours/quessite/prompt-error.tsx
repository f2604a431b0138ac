import type { PromptErrorView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { PromptError } from '../../prompts/prompt-error.tsx'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'

/** The sheet for errors with this look's buttons. It names no code where there is none. */
export function QuessitePromptError(props: ViewProps<PromptErrorView>) {
  return <PromptError {...props} errorCode={props.errorCode || undefined} Button={CustomMuiButton} />
}
