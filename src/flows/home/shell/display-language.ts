import type { LanguageTables } from '#engine'

/** The language that the app has texts in, and what it has for the display's own words: captions such as "word_close". */
export function displayLanguage(strings: LanguageTables = {}, language: string) {
  const captions = Object.entries(strings[language] ?? {}).filter(([key]) => key.startsWith('word_'))
  const words = Object.fromEntries(captions.map(([key, word]) => [key.slice('word_'.length), word]))
  return { language: language in strings ? language : 'english', words }
}
