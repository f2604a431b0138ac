import type { ThemeConfiguration } from '#contracts'
import type { VantrelInstance } from '#device'
import { runLibraryTests } from '../../src/test-library/runner/run-library-tests.ts'
import type { TestState } from '../../src/test-library/test-states.testing.ts'

/** Draws a test of the test library on a phone that answers as the state says, and gives the way to end it. */
export async function drawTest(name: string, { params, phone = {} }: TestState, theme: ThemeConfiguration) {
  const mountElement = document.body.appendChild(document.createElement('div'))
  mountElement.style.cssText = 'position: fixed; inset: 0'
  const answers = { 'configuration.getStore': theme, 'configuration.fetchStore': theme, ...phone }
  const run = runLibraryTests({ tests: [{ name, params }], mountElement, vantrel: phoneThatAnswers(answers) })
  while (!mountElement.querySelector('main, [role=dialog]')) await new Promise(resolve => setTimeout(resolve, 20))
  return () => {
    run.callAbort(null)
    mountElement.remove()
  }
}

/** Every operation gives something that serves as a promise and as a running call. */
function phoneThatAnswers(answers: Record<string, unknown>): VantrelInstance {
  const members = (make: (name: string) => unknown) =>
    new Proxy<Record<string, unknown>>({}, { get: (made, name) => (made[String(name)] ??= make(String(name))) })
  const callOf = (answer: Promise<unknown>): unknown =>
    new Proxy(answer, {
      get(promise, name) {
        const own = Reflect.get(promise, name)
        if (typeof own === 'function') return own.bind(promise)
        return name === 'promise' ? () => promise : () => callOf(promise)
      },
    })
  const operation = (name: string): unknown =>
    new Proxy(() => callOf(name in answers ? Promise.resolve(answers[name]) : new Promise(() => {})), {
      get: (_, member) => operation(`${name}.${String(member)}`),
    })
  return { api: members(api => members(name => operation(`${api}.${name}`))) as unknown as VantrelInstance['api'] }
}

/** What tests do each second. Time passes only when it is told to. */
const everySecond = new Map<number, () => void>()
const { setInterval: begin, clearInterval: end } = window
Object.assign(window, {
  setInterval(callBack: () => void, delay: number) {
    if (delay !== 1000) return begin(callBack, delay)
    const id = -1 - Math.floor(Math.random() * 1e9)
    everySecond.set(id, callBack)
    return id
  },
  clearInterval: (id: number) => everySecond.delete(id) || end(id),
})

/** Lets so many seconds pass at once. */
export async function passTime(seconds: number): Promise<void> {
  for (let passed = 0; passed < seconds; passed += 1) {
    for (const callBack of [...everySecond.values()]) callBack()
    await new Promise(resolve => setTimeout(resolve))
  }
}
