import { useState } from 'react'
import type { TextInput } from '#contracts/prompts'
import { inputValidators, ValidationType } from '#shared'
import { applyMask } from './text-mask.ts'

export interface Entry {
  /** What the field shows. */
  text: string
  /** What it stands for: the last text that would do, or any text where no kind of value is asked for. */
  accepted?: string | undefined
  isValid?: boolean
}

/** The value as the customer types it: shaped by the mask, and checked by the kind of value that is asked for. */
export function useEntry({ validationFunction: type, validationOptions, strings }: TextInput) {
  const validator = type && inputValidators[type]
  const mask = validationOptions?.mask ?? validator?.mask ?? []

  const check = (text: string, before?: Entry): Entry => {
    if (!type) return { text, accepted: text }
    const isTakenAsTyped = type === ValidationType.Email || type === ValidationType.MSISDN
    try {
      const accepted = validator?.from(isTakenAsTyped ? text : withoutSeparators(text, type), validationOptions)
      return { text, accepted: accepted ?? before?.accepted, isValid: accepted !== undefined }
    } catch {
      return { text, accepted: before?.accepted, isValid: false }
    }
  }
  const [entry, setEntry] = useState(() => check(strings?.defaultValue ?? ''))
  return [entry, (text: string) => setEntry(before => check(applyMask(text, mask), before))] as const
}

/** Numbers are often written in groups. */
function withoutSeparators(text: string, type: ValidationType): string {
  return type === ValidationType.Date ? text : text.replace(/[-*,;\s]/g, '')
}
