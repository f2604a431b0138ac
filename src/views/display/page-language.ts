const letters = 'abcdefghijklmnopqrstuvwxyz'
const fromRightToLeft = ['ar', 'dv', 'fa', 'he', 'ku', 'ps', 'sd', 'ug', 'ur', 'yi']

/** How the page tells its language, which captions know by its English name: "german" is "de". */
export function pageLanguage(name: string): { lang: string; dir: 'ltr' | 'rtl' } {
  const lang = languageTag(name.toLowerCase())
  return { lang, dir: fromRightToLeft.includes(lang) ? 'rtl' : 'ltr' }
}

function languageTag(name: string): string {
  const names = new Intl.DisplayNames('en', { type: 'language' })
  for (const first of letters) {
    for (const second of letters) if (names.of(first + second)?.toLowerCase() === name) return first + second
  }
  return 'en'
}
