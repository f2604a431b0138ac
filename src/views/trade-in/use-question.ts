import { useState } from 'react'
import type { CosmeticQuestionsView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'

type Props = Pick<ViewProps<CosmeticQuestionsView>, 'body' | 'options' | 'done' | 'event'>

/** Answers that take more than a word, and the one that is chosen before the customer has. */
export function knownAnswers({ body, options }: Pick<Props, 'body' | 'options'>) {
  const radioOptions = typeof body === 'object' && 'radioOptions' in body ? body.radioOptions : undefined
  const chosen = radioOptions?.find(({ checked }) => checked) ?? options.find(({ defaultSelected }) => defaultSelected)
  return { radioOptions, chosen: chosen?.id ?? '' }
}

/** What every question does, whatever it looks like: it keeps the chosen answer, and opens its explanation. */
export function useQuestion({ body, options, done, event }: Props) {
  const { radioOptions, chosen } = knownAnswers({ body, options })
  const [selected, select] = useState(chosen)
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
