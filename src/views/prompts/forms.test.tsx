import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { PopUpElement } from '#contracts/prompts'
import { EntryControlType } from '#shared'
import { CriticalError } from './critical-error.tsx'
import { PopUp } from './pop-up.tsx'
import { PromptConnectTerminal } from './prompt-connect-terminal.tsx'
import { PromptInputFields } from './prompt-input-fields.tsx'

afterEach(cleanup)

const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name })
const press = (name: string) => fireEvent.click(button(name))
const type = (value: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value } })
const answers = () => ({ done: vi.fn(), event: vi.fn() })
const html = (__html: string) => ({ dangerouslySetInnerHTML: { __html } })

test('a card that can be closed closes with its button and with Escape, but not with a tap beside it', () => {
  const { event, done } = answers()
  render(<PopUp id="card" cardHeader={{ title: 'Check' }} isClosable event={event} done={done} />)
  fireEvent.click(document.querySelector('.MuiDialog-container') as Element)
  expect(done).not.toHaveBeenCalled()
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
  press('Close')
  expect(done.mock.calls).toEqual([[undefined], [undefined]])
  expect(event).not.toHaveBeenCalled()
})

test('a card with a form opens its button once the entries will do, and keeps them while it explains itself', async () => {
  const { event, done } = answers()
  const send = { id: 'send', type: 'Button', order: 2, props: html('Send') }
  const elements: PopUpElement[] = [
    { ...send, disabledCondition: 'invalidFields.mail || !checkedBoxes.agree' },
    {
      id: 'mail',
      type: 'TextField',
      order: 1,
      props: { defaultValue: 'ana@example.com', type: 'email' },
      validationType: 'email',
    },
    { id: 'agree', type: 'Checkbox', order: 1, typographyProps: html('I agree') },
    { id: 'why', type: 'Button', order: 3, props: html('Why?'), explanationHtml: 'That is why' },
    { id: 'odd', type: 'Button', order: 4, props: html('Odd'), disabledCondition: ') nothing that can be read' },
  ]
  render(<PopUp id="card" elements={elements} explanationBackButtonCaption="Back" event={event} done={done} />)
  expect((await screen.findByRole<HTMLInputElement>('textbox')).autocomplete).toBe('email')
  expect(button('Odd').disabled).toBe(false)
  expect(button('Send').disabled).toBe(true)
  for (const isTicked of [true, false, true]) {
    fireEvent.click(screen.getByRole('checkbox'))
    expect(button('Send').disabled).toBe(!isTicked)
  }
  type('nobody')
  expect(button('Send').disabled).toBe(true)
  type('eva＠example.com')

  press('Why?')
  screen.getByText('That is why')
  expect(screen.queryByRole('textbox')).toBeNull()
  press('Back')
  press('Send')
  expect(event.mock.calls).toEqual([
    ['actionSelected', { cardId: 'card', actionId: 'send', logData: { mail: 'eva@example.com', agree: true } }],
  ])
})

test("a terminal's code can be sent once it is long enough", () => {
  const { event, done } = answers()
  const scanSection = { caption: 'Scan it', button: { id: 'scan', caption: 'Scan' } }
  const serialSection = { inputLabel: 'Code', button: { id: 'code', caption: 'Connect' } }
  const ways = { scanSection, serialSection, orSection: { caption: 'or' } }
  render(<PromptConnectTerminal title="Terminal" {...ways} minimumInputPcCode={3} event={event} done={done} />)
  type('12')
  expect(button('Connect').disabled).toBe(true)
  type('123')
  press('Connect')
  expect(done.mock.calls).toEqual([[{ optionSelected: 'code', value: '123' }]])
})

test('a form over the page stays until what was entered will do', () => {
  const { event, done } = answers()
  const mail = {
    id: 'mail',
    type: EntryControlType.Text,
    strings: { label: 'Mail', errorMessage: 'This is no address' },
    validations: { type: 'email' },
  }
  render(<PromptInputFields title="You" buttonTitle="Go on" fields={[mail]} event={event} done={done} />)
  press('Go on')
  screen.getByText('This is no address')
  expect(done).not.toHaveBeenCalled()
  type('eva@example.com ')
  press('Go on')
  expect(done).toHaveBeenCalledWith({
    exitCode: 'continue',
    data: [{ ...mail, value: 'eva@example.com', isValid: true, isError: false }],
  })
})

test('a failure that nothing can be done about shows all codes that came, once each and in order', () => {
  const { rerender } = render(<CriticalError errorCode={7} {...answers()} />)
  for (const errorCode of [30, 3, 7]) rerender(<CriticalError errorCode={errorCode} {...answers()} />)
  screen.getByText('Framework error code(s): 3, 7, 30')
  for (const description of ['Lost', 'Found', 'Lost'])
    rerender(<CriticalError description={description} {...answers()} />)
  expect(screen.getAllByText(/^\* /).map(({ textContent }) => textContent)).toEqual(['* \u00a0Lost', '* \u00a0Found'])
})
