import type { PromptListView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { PromptList } from '../../prompts/prompt-list.tsx'

/** Several answers, of which the customer has to give one. */
export function OrvalitePromptList(props: ViewProps<PromptListView>) {
  return <PromptList {...props} wantsAnswer />
}
