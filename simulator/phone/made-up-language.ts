import { isRecord } from '#shared'

/** Languages in which everything that translators write has accents. What hasn't is written in the app itself, or is a fact. */
export const madeUpLanguages = { latin: 'Accented', arabic: 'Right to left' }

const accents: Record<string, string> = {
  a: 'á',
  e: 'é',
  i: 'í',
  o: 'ó',
  u: 'ú',
  A: 'Á',
  E: 'É',
  I: 'Í',
  O: 'Ó',
  U: 'Ú',
}

/** Tags, places for facts, signs such as "&nbsp;", and what stands for itself: addresses, and the units of a test's time. */
const untouched = /<[^>]*>|\$\{.*?\}\$?|&#?\w+;|\bhttps?:\S+|\b(?:sec|xx)\b/g

/** The document with a translation of all its English captions. */
export function translated<T>(value: T, language: string): T {
  if (Array.isArray(value)) return value.map(item => translated(item, language)) as T
  if (!isRecord(value)) return value
  const members = Object.fromEntries(Object.entries(value).map(([key, own]) => [key, translated(own, language)]))
  const { english } = value
  return { ...members, ...(isRecord(english) && { [language]: accented(english) }) } as T
}

function accented(captions: Record<string, unknown>): Record<string, unknown> {
  const isText = (caption: unknown) => typeof caption === 'string' && !/^\S*[/@#]\S*$/.test(caption)
  return Object.fromEntries(
    Object.entries(captions).map(([key, caption]) => [key, isText(caption) ? accentuate(String(caption)) : caption]),
  )
}

function accentuate(text: string): string {
  const kept = text.match(untouched) ?? []
  const written = text.split(untouched).map(part => part.replace(/[aeiou]/gi, letter => accents[letter] ?? letter))
  return written.map((part, place) => part + (kept[place] ?? '')).join('')
}
