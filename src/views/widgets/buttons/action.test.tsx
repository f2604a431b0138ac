/*
 * Checks that each kind of control reports the right id and value, stays silent when disabled, and
 * shows only what its input says. The tests draw through one helper, whose mock records the calls.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { ActionControl } from '#contracts'
import { ActionControlKind, ActionState, ToggleValue } from '#shared'
import { Action } from './action.tsx'

afterEach(cleanup)

const values = [
  { id: '30000', caption: '30 seconds' },
  { id: '60000', caption: '1 minute' },
]

/**
 * The given fields come after the defaults and so override them, but onAction comes last and is
 * always the mock.
 */
function draw(action: Partial<ActionControl>) {
  const onAction = vi.fn()
  render(<Action id="0_1" strings={{ caption: 'Brightness' }} values={values} {...action} onAction={onAction} />)
  return onAction
}

const { Primary, Secondary, Text, Switch, IconOnly, Hyperlink, Select } = ActionControlKind

test.each([
  [Primary, 'button'],
  [Secondary, 'button'],
  [Text, 'button'],
  [Switch, 'switch'],
  [IconOnly, 'button'],
  [Hyperlink, 'button'],
])('a control of the kind "%s" tells its own id, unless it is disabled', (type, role) => {
  const onAction = draw({ type, toggleState: ToggleValue.On })
  const control = screen.getByRole<HTMLInputElement>(role, { name: 'Brightness' })
  // The press reports an id but brings no new input, so the switch has to stay on.
  fireEvent.click(control)
  expect(onAction.mock.calls).toEqual([['0_1', '0_1']])
  if (type === Switch) expect(control.checked, 'turned only by its flow').toBe(true)
  // The second control has the same role and name, so the first must go or the query would find
  // two.
  cleanup()
  const onDisabled = draw({ type, state: ActionState.Disabled })
  const disabled = screen.getByRole(role, { name: 'Brightness' })
  disabled.click()
  expect(onDisabled).not.toHaveBeenCalled()
  // Kinds that keep the focus are marked by aria-disabled alone, the others by the native
  // attribute.
  expect(disabled.matches(':disabled, [aria-disabled=true]')).toBe(true)
})

test('a list tells what was chosen, and shows what holds', () => {
  const onAction = draw({ type: Select, selectedValue: '60000' })
  const list = screen.getByRole('combobox')
  // The kit's list opens on mouse down, not on click.
  fireEvent.mouseDown(list)
  fireEvent.click(screen.getByRole('option', { name: '30 seconds' }))
  expect(onAction.mock.calls).toEqual([['0_1', '30000']])
  // Picking 30 seconds leaves the old text, as selectedValue is still 60000.
  expect(list.textContent).toBe('1 minute')
})

test.each([{ state: ActionState.Hidden }, { type: ActionControlKind.Video }])('%o draws nothing', action => {
  draw(action)
  expect(document.body.textContent).toBe('')
})
