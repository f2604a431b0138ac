import { warnOnce } from '#shared'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { suggestionActionHandlers } from './action-handlers.ts'

/** What conditions can read besides the results of tests. */
const otherRecords = ['device_info', 'marketingPromotions', 'Object']

/** A member of a record, with what says that it may as well not be there. */
const reading = /(!?)(?<![\w$.])([a-z_$][\w$]*)\??\.([\w$]+)[\w$.]*(\s*!=)?/gi

/** Names in the console the suggestions that can't come, and their actions that can't do anything, because of a slip. */
export function nameSlips(suggestions: readonly ConfiguredSuggestion[], tests: readonly { id: string }[]): void {
  const known = new Set([...otherRecords, ...tests.map(({ id }) => id)])
  for (const { id, actions, conditions } of suggestions) {
    for (const { type } of actions) {
      if (!Object.hasOwn(suggestionActionHandlers, type)) {
        warnOnce(`An action of the suggestion "${id}" does nothing: there is no type "${type}"`)
      }
    }
    const missing = conditions.map(condition => missingFor(condition, known)).find(Boolean)
    if (missing) warnOnce(`The suggestion "${id}" never comes: there is no ${missing}`)
  }
}

/** What keeps the condition from ever being met, such as the result of a test that there isn't. */
function missingFor(condition: string, known: Set<string>): string | undefined {
  // Functions name things of their own.
  if (condition.includes('=>')) return undefined
  const code = condition.replace(/'[^']*'|"[^"]*"|\/[^/]+\/[a-z]*/g, "''")
  const missing = code.split('||').map(part => missingIn(part, known))
  return missing.every(Boolean) ? missing[0] : undefined
}

function missingIn(code: string, known: Set<string>): string | undefined {
  for (const [read, not, record = '', name = '', differs] of code.matchAll(reading)) {
    const isResult = record === 'results' || record === 'values'
    if (isResult ? !known.has(name) && !not && !differs : !known.has(record)) return read
  }
  const [, pattern = ''] = /(?<!!)\bmatches\(\{([^}]*)/.exec(code) ?? []
  const names = [...pattern.matchAll(/([\w$]+)\s*:/g)].map(([, name = '']) => name)
  return names.find(name => !known.has(name))
}
