import { array, type InferOutput, number, object, optional, string, union } from 'valibot'
import type { Translate } from '#engine'
import { documentContract } from '#shared'
import { iconDescriptor, text } from '../../toolkit/index.ts'

const suggestion = object({
  id: string(),
  severity: optional(union([string(), number()])),
  strings: optional(object({ title: text, body: text }), {}),
  actions: optional(array(object({ id: string() })), []),
  icon: optional(iconDescriptor),
})

/** What customers can do about the results of a check. */
export const suggestionsDocument = documentContract(
  'suggestions',
  object({ suggestions: optional(array(suggestion), []) }),
)

/** The suggestions as views draw them. */
export function shownSuggestions({ suggestions }: InferOutput<typeof suggestionsDocument.schema>, tx: Translate) {
  return suggestions.map(({ id, severity, strings: { title = '', body = '' }, actions, icon }) => ({
    id,
    isDone: false,
    severity: Number(severity ?? 0),
    strings: { title: tx(title), body: tx(body) },
    actions: actions.map(action => ({ id: action.id, state: 'enabled' })),
    icon,
  }))
}
