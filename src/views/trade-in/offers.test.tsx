import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { EligibilityResult } from '#shared'
import { Quotes } from './quotes.tsx'
import { TradeinSummary } from './tradein-summary.tsx'

afterEach(cleanup)

test('the way on stands below the offers, too, unless it is hidden there', () => {
  const actions = [
    { id: 'continue', type: 'primary', strings: { caption: 'Continue' } },
    { id: 'close', strings: { caption: 'Later' } },
  ]
  const waysOn = (offer: object) => {
    const input = { state: EligibilityResult.Eligible, eligibilityMessage: {}, additionalContent: { actions } }
    render(<TradeinSummary {...input} {...offer} done={vi.fn()} event={vi.fn()} />)
    const { length } = screen.getAllByRole('button', { name: 'Continue' })
    cleanup()
    return length
  }
  expect([waysOn({ quotes: [] }), waysOn({ quotes: [], quotesHideButton: true }), waysOn({})]).toEqual([2, 1, 1])
})

test('every option of an explanation closes it, and its links are for the journey', async () => {
  const event = vi.fn()
  const options = ['Got it', 'I decide later'].map(caption => ({ id: caption, caption }))
  const description = 'More in <a href="https://kintavo.example/offers">our shop</a>'
  const explanation = { quotesExplainedCaption: 'How so?', quotesExplainedPrompt: { description, options } }
  render(<Quotes quotes={[]} actions={[]} {...explanation} done={vi.fn()} event={event} />)
  for (const { caption } of options) {
    fireEvent.click(screen.getByRole('button', { name: 'How so?' }))
    fireEvent.click(await screen.findByRole('link', { name: 'our shop' }))
    fireEvent.click(screen.getByRole('button', { name: caption }))
  }
  expect(event.mock.calls.filter(([name]) => name === 'openLink')).toEqual([
    ['openLink', 'https://kintavo.example/offers'],
    ['openLink', 'https://kintavo.example/offers'],
  ])
  expect(screen.getByRole('button', { name: 'How so?' })).toBeTruthy()
})
