import { useState } from 'react'
import type { CosmeticQuestionsView, QuestionRadioOptions } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'

type Props = Pick<ViewProps<CosmeticQuestionsView>, 'body' | 'options' | 'done' | 'event'>

const hasRadioOptions = (body: Props['body']): body is QuestionRadioOptions =>
  typeof body === 'object' && 'radioOptions' in body

/** What every question does, whatever it looks like: it keeps the chosen answer, and opens its explanation. */
export function useQuestion({ body, options, done, event }: Props) {
  const radioOptions = hasRadioOptions(body) ? body.radioOptions : undefined
  const [selected, select] = useState(
    () => (radioOptions?.find(({ checked }) => checked) ?? options.find(option => option.defaultSelected))?.id ?? '',
  )
  const [isExplained, explain] = useState(false)
  return {
    radioOptions,
    selected,
    select,
    choose(optionId: string) {
      select(optionId)
      event('optionSelected', { optionId })
    },
    finish(optionId = selected) {
      const { result } = options.find(option => option.id === optionId) ?? {}
      done({ optionSelected: { optionId, result } })
    },
    isExplained,
    toggleExplanation() {
      event('explanationSelected', { status: isExplained ? 'end' : 'start' })
      explain(!isExplained)
    },
  }
}
