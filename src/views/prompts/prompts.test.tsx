import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Prompt } from './prompt.tsx'
import { PromptFullScreen } from './prompt-full-screen.tsx'

const done = vi.fn()
const event = vi.fn()
const answers = { done, event }
const options = [
  { id: 'later', caption: 'Later', level: 'secondary' },
  { id: 'now', caption: 'Now', level: 'primary' },
]
const timeout = { duration: 3000, optionId: 'later' }

beforeEach(() => {
  vi.useFakeTimers()
  done.mockClear()
  event.mockClear()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const pass = (time: number) => act(() => vi.advanceTimersByTime(time))
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name })
const bar = () => button('Later').querySelector('[role=progressbar]')

test('the time-out chooses its option once, while a bar fills that button', () => {
  render(<Prompt title="Well?" options={options} timeout={timeout} {...answers} />)
  pass(2999)
  expect(bar()).toBeTruthy()
  expect(done).not.toHaveBeenCalled()
  pass(5000)
  expect(bar()).toBeNull()
  expect(done.mock.calls).toEqual([[{ optionSelected: 'later' }]])
})

test.each([
  ['without a duration it never comes', { ...timeout, duration: 0 }, 0],
  ['without the bar it still comes', { ...timeout, hideAnimation: true }, 1],
])('a time-out %s', (_, given, times) => {
  render(<Prompt title="Well?" options={options} timeout={given} {...answers} />)
  expect(bar()).toBeNull()
  pass(3000)
  expect(done).toHaveBeenCalledTimes(times)
})

test('a prompt that stays reports the choice and can still run out of time', () => {
  render(<Prompt title="Well?" options={options} timeout={timeout} keepOnOptionSelected {...answers} />)
  fireEvent.click(button('Now'))
  expect(event).toHaveBeenCalledWith('optionSelected', 'now')
  expect(done).not.toHaveBeenCalled()
  pass(3000)
  expect(done).toHaveBeenCalledWith({ optionSelected: 'later' })
})

test('only its buttons close a prompt, some of them after a while', () => {
  const slow = [{ id: 'now', caption: 'Now', enabledDelay: 2000 }]
  render(<Prompt title="Well?" options={slow} showCloseButton {...answers} />)
  pass(1999)
  expect(button('Now').disabled).toBe(true)
  pass(1)
  expect(button('Now').disabled).toBe(false)
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
  expect(done).not.toHaveBeenCalled()
  fireEvent.click(button('Close'))
  expect(done).toHaveBeenCalledWith({ optionSelected: '' })
})

test('the flow takes the time-out of a full-screen prompt back, for good', () => {
  const page = render(<PromptFullScreen options={options} timeout={timeout} {...answers} />)
  pass(1000)
  page.rerender(<PromptFullScreen options={options} {...answers} />)
  page.rerender(<PromptFullScreen options={options} timeout={timeout} {...answers} />)
  pass(5000)
  expect(bar()).toBeNull()
  expect(done).not.toHaveBeenCalled()
})

test('the flow can change which option the time-out chooses, but not when', () => {
  const page = render(<PromptFullScreen options={options} timeout={timeout} {...answers} />)
  pass(1000)
  page.rerender(<PromptFullScreen options={options} timeout={{ duration: 9000, optionId: 'now' }} {...answers} />)
  pass(2000)
  expect(done.mock.calls).toEqual([[{ optionSelected: 'now' }]])
})
