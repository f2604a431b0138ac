import { DateCalendar } from '@mui/x-date-pickers/DateCalendar'
import { DateField } from '@mui/x-date-pickers/DateField'
import { render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { Calendars } from './calendars.tsx'
import { PageNumbers } from './page-numbers.tsx'
import { findTranslation } from './use-translation.ts'

test('calendars and page numbers speak the language of the page', async () => {
  document.documentElement.lang = 'de-AT'
  onTestFinished(() => document.documentElement.removeAttribute('lang'))
  render(
    <Calendars>
      <DateCalendar defaultValue={new Date(2027, 2, 1)} />
      <PageNumbers count={2} />
    </Calendars>,
  )
  await screen.findByRole('button', { name: 'Nächster Monat' })
  await screen.findByText('März 2027')
  await screen.findByRole('button', { name: 'Gehe zu Seite 2' })
})

test.each([
  ['en-GB', '01/03/2027'],
  ['en-US', '03/01/2027'],
  ['de-DE', '01/03/2027'],
  ['en', '03/01/2027'],
])('on an English page, a browser in "%s" writes a date as %s', async (language, written) => {
  document.documentElement.lang = 'en'
  onTestFinished(() => document.documentElement.removeAttribute('lang'))
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language)
  render(
    <Calendars>
      <DateField defaultValue={new Date(2027, 2, 1)} />
    </Calendars>,
  )
  await screen.findByDisplayValue(written)
})

test.each([
  ['de-AT', 'deAT'],
  ['de-CH', 'de'],
  ['pt', 'ptBR'],
  ['ckb', undefined],
])('a page in "%s" finds the words in "%s"', (lang, found) => {
  const files = ['de', 'deAT', 'ptBR', 'ptPT'].map(name => [`/kit/locale/${name}.mjs`, async () => name] as const)
  const translations = Object.fromEntries(files)
  expect(findTranslation(translations, lang)).toBe(found && translations[`/kit/locale/${found}.mjs`])
})
