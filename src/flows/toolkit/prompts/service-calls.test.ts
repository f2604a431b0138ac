import { expect, test, vi } from 'vitest'
import { deferred } from '#shared'
import { fakePhone, runFlow } from '../stage.testing.ts'
import { onPress } from './press.ts'
import { createServiceCalls } from './service-calls.ts'

test('what is late is waited for again, not ordered twice; what failed is sent anew', async () => {
  fakePhone()
  const late = deferred<string>()
  const request = vi.fn(() => late.promise)
  const customer = runFlow(toolkit => createServiceCalls(toolkit)(request, { timeLimit: 5, retries: 2 }))
  for (const _ of [1, 2]) {
    const prompt = await customer.sees('PromptError')
    expect(prompt.input).toMatchObject({ errorCode: 'TIMEOUT', options: [{ id: 'retry' }, { id: 'abort' }] })
    expect(customer.shows()).toEqual(['PromptError'])
    prompt.done({ optionSelected: 'retry' })
  }
  expect((await customer.sees('PromptError')).input.options).toMatchObject([{ id: 'abort' }])
  expect(request).toHaveBeenCalledTimes(1)
  customer.cancel()

  const failing = vi.fn(async () => Promise.reject({ status: 'SERVER_ERROR' }))
  failing.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  const other = runFlow(toolkit => createServiceCalls(toolkit)(failing, { describe: () => 'Closed on Sundays' }))
  const offline = await other.sees('PromptError')
  expect(offline.input.errorCode, "a browser's words are no code").toBeUndefined()
  offline.done({ optionSelected: 'retry' })
  const prompt = await other.sees('PromptError')
  expect(prompt.input).toMatchObject({ errorCode: 'SERVER_ERROR', description: 'Closed on Sundays' })
  prompt.done({ optionSelected: 'abort' })
  await expect(other.result).rejects.toEqual({ status: 'SERVER_ERROR' })
  expect(failing).toHaveBeenCalledTimes(2)
})

test('calls at one time share a loading view, and failures are told one after another', async () => {
  fakePhone()
  const calls = [deferred<number>(), deferred<number>(), deferred<number | undefined>()]
  const customer = runFlow(toolkit => {
    const call = createServiceCalls(toolkit)
    return Promise.all(calls.map(({ promise }) => call(() => promise).catch(error => error)))
  })
  await customer.sees('Preloader')
  calls[0]?.reject('A')
  calls[1]?.reject('B')
  const first = await customer.sees('PromptError')
  expect(customer.shows()).toEqual(['Preloader', 'PromptError'])
  first.done({ optionSelected: 'abort' })
  ;(await customer.sees('PromptError')).done({ optionSelected: 'abort' })
  calls[2]?.resolve(undefined)
  expect(await customer.result).toEqual(['A', 'B', undefined])
})

test('whoever tries again means all that had failed by then', async () => {
  fakePhone()
  const requests = [1, 2].map(value => vi.fn().mockRejectedValueOnce(new Error('OFFLINE')).mockResolvedValue(value))
  const customer = runFlow(toolkit => {
    const call = createServiceCalls(toolkit)
    return Promise.all(requests.map(request => call(request)))
  })
  ;(await customer.sees('PromptError')).done({ optionSelected: 'retry' })
  expect(await customer.result).toEqual([1, 2])
})

test('nothing of a call stays when the page that made it is left', async () => {
  fakePhone()
  const page = new AbortController()
  const failure = deferred()
  const customer = runFlow(async toolkit => {
    const call = createServiceCalls(toolkit)
    void call(() => failure.promise, { signal: page.signal })
    void call(() => new Promise(() => {}), { signal: page.signal })
    await toolkit.view(0, toolkit.views.Text)
  })
  failure.reject('lost')
  await customer.sees('PromptError')
  page.abort()
  await vi.waitFor(() => expect(customer.shows()).toEqual(['Text']))
  customer.cancel()
})

test('a press is answered once at a time, and the customer reads that it failed', async () => {
  fakePhone()
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const fix = vi.fn(async (_id: string) => Promise.reject(new Error('refused')))
  const customer = runFlow(async toolkit => {
    const press = onPress(toolkit, fix)
    toolkit.language('english')
    await Promise.all([press('wifi'), press('wifi')])
    await press('gps')
  })
  for (const _ of [1, 2]) {
    const notice = await customer.sees('Prompt')
    expect(notice.input.title).toBe("That didn't work")
    notice.done({ optionSelected: 'abort' })
  }
  await customer.result
  expect(fix.mock.calls).toEqual([['wifi'], ['gps']])
  expect(log).toHaveBeenCalledTimes(2)
})
