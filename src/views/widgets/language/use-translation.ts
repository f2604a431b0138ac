import { useEffect, useState } from 'react'

/** Files of the kit with its own words in a language each, such as "deDE.mjs". */
export type Translations = Record<string, () => Promise<unknown>>

/** The kit's words in the page's language, once they are there. It speaks American until then, and where it has no others. */
export function useTranslation<Words>(
  translations: Translations,
  lang = document.documentElement.lang.replace(/^en.*/, ''),
): Words | undefined {
  const [words, setWords] = useState<Words>()
  useEffect(() => {
    const load = lang ? findTranslation(translations, lang) : undefined
    load?.().then(module => setWords(Object.values(module as Record<string, Words>)[0]), console.warn)
  }, [translations, lang])
  return words
}

/** That of the region if there is one, or else any in the language. */
export function findTranslation(translations: Translations, lang: string): Translations[string] | undefined {
  const plain = (text: string) => text.replace(/^.*\/|\.m?js$|-/g, '').toLowerCase()
  const names = Object.keys(translations)
  const [language = ''] = lang.split('-')
  const found =
    names.find(name => plain(name) === plain(lang)) ??
    names.find(name => plain(name) === language) ??
    names.find(name => plain(name).slice(0, 2) === language)
  return found === undefined ? undefined : translations[found]
}
