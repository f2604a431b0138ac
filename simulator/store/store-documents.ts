import { isRecord } from '#shared'
import storeWords from './store-words.json' with { type: 'json' }

/** The documents that are all about "your phone", which here is a customer's. */
const aboutThePhone = [
  'applications_user_diagnostics',
  'flows/eligibility',
  'flows/healthcheck',
  'flows/repairParts',
  'flows/submitDevice',
  'flows/timeline/deviceTimeline',
  'packagePermissions',
]

/** What a clerk gives, and tries the phone with, stays theirs. */
const yours = /\b([Yy])our\b(?! (answer|ear|feedback|finger|help|permission|turn))/g

const ofCustomer = (caption: string) => caption.replace(yours, (_, y) => (y === 'Y' ? 'The' : 'the'))

/** How a battery drains can't be seen while the phone is on a cable. */
const offCable = /\bbattery_(drain_interactive|look|page|play)\b/

/** The document without these tests, and without the advice on what they find. */
function withoutDrainTests(document: object): object {
  const { tests, suggestions = [] } = document as {
    tests?: { id: string }[]
    suggestions?: { conditions?: string[] }[]
  }
  if (!tests) return document
  return {
    ...document,
    tests: tests.filter(({ id }) => !offCable.test(id)),
    suggestions: suggestions.filter(({ conditions = [] }) => !conditions.some(each => offCable.test(each))),
  }
}

/** The document without the buttons that find a store: a clerk is in one. */
function withoutStoreFinders(document: object): object {
  const { english = {} } = (document as { strings?: { english?: Record<string, string> } }).strings ?? {}
  const textOf = ({ caption }: Record<string, unknown>) => english[String(caption)] ?? caption
  const findsStore = (value: unknown) => isRecord(value) && textOf(value) === 'Find a store'
  function clear(value: unknown): unknown {
    if (Array.isArray(value)) return value.filter(item => !findsStore(item)).map(clear)
    if (!isRecord(value)) return value
    const kept = Object.entries(value).filter(([, own]) => !findsStore(own))
    return Object.fromEntries(kept.map(([key, own]) => [key, clear(own)]))
  }
  return clear(document) as object
}

const wordsByDocument: Partial<Record<string, Partial<Record<string, string>>>> = storeWords

/**
 * On a phone the journeys speak to its owner. Here they speak to a clerk, in words of their own by caption key or by text. What
 * stands beside English captions is for translators to say.
 */
function inStoreWords(name: string, document: object): object {
  const words = wordsByDocument[name] ?? {}
  const speak = aboutThePhone.includes(name) ? ofCustomer : (text: string) => text
  function reword(value: unknown, member: string): unknown {
    if (typeof value === 'string') return value.includes(' ') ? (words[member] ?? words[value] ?? speak(value)) : value
    if (Array.isArray(value)) return value.map(item => reword(item, ''))
    if (!isRecord(value)) return value
    const isEnglish = (key: string) => key === 'english' || !isRecord(value.english)
    return Object.fromEntries(Object.entries(value).map(([key, own]) => [key, isEnglish(key) ? reword(own, key) : own]))
  }
  return reword(document, '') as object
}

/** A document of phones as a store has it. */
export function asInStore(name: string, document: object): object {
  return inStoreWords(name, withoutStoreFinders(withoutDrainTests(document)))
}
