import { use } from 'react'
import { sharedComputerContext } from './shared-computer-context.ts'

/** What phones know of their owner, by the names that documents have for it. */
const ownFacts = new Map<string | undefined, string>([
  ['email', 'email'],
  ['firstName', 'given-name'],
  ['lastName', 'family-name'],
  ['msisdn', 'tel'],
  ['phone', 'tel'],
])

/** Lets the customer's phone fill in a field. A shared computer would offer one customer's data to the next. */
export function useAutofill(name: string | undefined): string | undefined {
  const isShared = use(sharedComputerContext)
  const fact = ownFacts.get(name)
  return fact && isShared ? 'off' : fact
}
