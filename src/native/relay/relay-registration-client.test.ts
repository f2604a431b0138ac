import { afterEach, expect, it, vi } from 'vitest'
import { RelayRegistrationClient } from './relay-registration-client.ts'

const relay = new RelayRegistrationClient('https://relay/api')
const answerWith = (body: unknown, headers?: Record<string, string>) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(JSON.stringify(body), { headers })),
  )
afterEach(() => void vi.unstubAllGlobals())

it.each([
  [{ 'qor-ch': 'first', 'qor-ch1': 'second' }, 'first'],
  [{ 'qor-ch': 'undefined', 'qor-ch1': 'second' }, 'second'],
  [{ 'qor-ch1': 'undefined' }, ''],
  [{}, ''],
])('takes the session cookie from whichever header has it: %o', async (headers, cookie) => {
  answerWith({}, headers as Record<string, string>)
  expect(await relay.generateCookie()).toBe(cookie)
})

it('puts what people type or scan into the address as one piece', async () => {
  answerWith({ data: { session: 'a cookie' } })
  expect(await relay.getCookieForId('../a?b#c')).toBe('a cookie')
  expect(fetch).toHaveBeenLastCalledWith('https://relay/api/getSession/..%2Fa%3Fb%23c', expect.anything())
  answerWith({ data: 42 })
  expect(await relay.generateId('=&c')).toBe('42')
  expect(fetch).toHaveBeenLastCalledWith('https://relay/api/getRoomId?SSession=AWSALB%3D%3D%26c', expect.anything())
})

it.each([{ result: 'error', data: { session: 'x' } }, {}, { data: {} }, null])(
  'finds no session in %o',
  async answer => {
    answerWith(answer)
    expect(await relay.getCookieForId('1')).toBeUndefined()
  },
)
