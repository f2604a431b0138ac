import type { Sent } from '#contracts'
import type { ChosenAnswer, CosmeticQuestionsView } from '#contracts/trade-in'
import type { FlowProcedure } from '#engine'

export interface BlockViewInput<Value> {
  cosmeticQuestionsViewData: Sent<CosmeticQuestionsView['input']>
  /** What the customer waits for. */
  promise: Promise<Value>
}

/** What came first: the end of the wait, or the customer's own answer. */
export interface BlockViewResult<Value> {
  data: { value: Value } | { optionSelected: ChosenAnswer }
}

/** Shows a question as long as something goes on that answers it, too. */
export const blockViewFlow: FlowProcedure<BlockViewInput<unknown>, BlockViewResult<unknown>> = async toolkit => {
  const { action, input, view, views } = toolkit
  const question = view(0, views.CosmeticQuestions, input.cosmeticQuestionsViewData)
  const answered = question.then(answer => answer ?? new Promise<never>(() => {}))
  const data = await action(Promise.race([input.promise.then(value => ({ value })), answered]))
  question.remove()
  return { data }
}
