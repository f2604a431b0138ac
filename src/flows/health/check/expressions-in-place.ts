import { evaluateKnownNames } from '#shared'

/**
 * Replaces each text of the data, however deep it lies, by its value as an expression over the scope. Texts that are none stay,
 * and so does whatever an expression has answered: what a phone tells is never evaluated.
 */
export function evaluateExpressionsInPlace(data: object, scope: object): void {
  for (const [name, member] of Object.entries(data)) {
    if (typeof member === 'string') {
      const value = evaluateKnownNames(member, scope)
      if (value !== undefined) Object.assign(data, { [name]: value })
    } else if (typeof member === 'object' && member !== null) evaluateExpressionsInPlace(member, scope)
  }
}
