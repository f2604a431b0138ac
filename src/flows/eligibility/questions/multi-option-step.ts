import type { FlowProxy } from '#engine'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import type { StepFlow } from '../steps/step-flow.ts'
import { questionStepFlow } from './question-step.ts'

/** Lets the customer choose from a list, and asks the question that belongs to the choice. Its answer is that of the step. */
export const multiOptionSingleSelectionStepFlow: StepFlow = async toolkit => {
  const { action, flow, input, strings, tx, view, views } = toolkit
  const { id, type, affiliation, title = '', selectionsList, selections = [] } = input.step
  strings(input.store.strings)
  const { strings: { label = '' } = {}, selectValues = [] } = selectionsList ?? {}
  const list = view(0, views.MultiOptionSingleSelection, {
    strings: { title: tx(title) },
    selectionsList: {
      strings: { label: tx(label), helperText: '' },
      selectValues: selectValues.map(({ value, label: name }) => ({ value, label: tx(name) })),
    },
  })
  let asking: FlowProxy | undefined
  const answered = new Promise<Awaited<ReturnType<StepFlow>>>((resolve, reject) => {
    list.on('handleMultiOptionSelection', value => {
      const chosen = selections.find(selection => selection.id === value)
      if (!chosen) return
      asking?.cancel()
      const step = { ...chosen.question, extraData: {} } as unknown as EligibilityStepConfig
      const question = flow(questionStepFlow, { ...input, step }, list)
      asking = question as unknown as FlowProxy
      question.then(
        result => result && resolve(result),
        error => question.hasFailed && reject(error),
      )
    })
  })
  const data = await action(answered)
  list.remove()
  return { id, type, affiliation, passed: data.passed, data: { ...data } }
}
