/*
 * Reads the diagnostics document as it is with every journey, keeps its named entries of type
 * `testLibrary`, and puts English captions in place of the keys in their parameters.
 */
import type { LibraryTest } from '#native/services'
import { isRecord } from '#shared'
import { findDocument } from './documents.ts'
import type { PhoneState } from './phone-state.ts'

interface DiagnosticsDocument {
  tests?: { id: string; type: string; title?: string; data?: { name?: string; params?: unknown } }[]
  strings?: Record<string, Record<string, string>>
}

/** The tests of the test library as all configuration knows them, with their captions in English, by what to call them. */
export function libraryTests(phone: PhoneState): Record<string, LibraryTest> {
  // A copy, so the phone itself keeps its configuration. A document laid over in its state still
  // comes first.
  const everything: PhoneState = { ...phone, configuration: 'everyJourney' }
  const { tests = [], strings = {} } = (findDocument(everything, 'applications_user_diagnostics') ??
    {}) as DiagnosticsDocument
  const known = tests.flatMap(({ id, type, data: { name, params } = {} }) => {
    if (type !== 'testLibrary' || !name) return []
    // The id keeps apart tests that share a name but differ in parameters.
    return [[`${name} (${id})`, { name, params: translated(params, strings.english ?? {}) }]]
  })
  return Object.fromEntries(known)
}

function translated(value: unknown, strings: Record<string, string>): unknown {
  // Text without a caption stays as it is, and inherited members such as "constructor" don't count
  // as captions.
  if (typeof value === 'string') return Object.hasOwn(strings, value) ? strings[value] : value
  if (Array.isArray(value)) return value.map(each => translated(each, strings))
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, translated(member, strings)]))
}
