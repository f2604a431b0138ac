/** What phones know of their owner, by the names that documents have for it. */
const ownFacts = new Map<string | undefined, string>([
  ['email', 'email'],
  ['firstName', 'given-name'],
  ['lastName', 'family-name'],
  ['msisdn', 'tel'],
  ['phone', 'tel'],
])

/** Lets the customer's phone fill in a field. */
export function autofillOf(name: string | undefined): string | undefined {
  return ownFacts.get(name)
}
