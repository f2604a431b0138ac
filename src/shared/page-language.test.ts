import { expect, test } from 'vitest'
import { pageLanguage } from './page-language.ts'

test.each([
  ['german', 'de', 'ltr'],
  ['Deutsch', 'de', 'ltr'],
  ['de_DE', 'de-DE', 'ltr'],
  ['arabic', 'ar', 'rtl'],
  ['العربية', 'ar', 'rtl'],
  ['ar-EG', 'ar-EG', 'rtl'],
  ['de-', 'en', 'ltr'],
  ['', 'en', 'ltr'],
])('a phone set to "%s" gets a page in "%s", which runs %s', (name, lang, dir) => {
  expect(pageLanguage(name)).toEqual({ lang, dir })
})
