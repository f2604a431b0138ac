// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'

/** A phone that knows only every tenth step of brightness. */
const phone = { autoBrightness: true, brightness: 40, wakefulDisplay: false }

beforeEach(() => {
  localStorage.clear()
  Object.assign(phone, { autoBrightness: true, brightness: 40, wakefulDisplay: false })
  return () => vi.resetModules()
})

/** The app as it has just been opened on the phone. */
async function openApp() {
  vi.resetModules()
  const [{ apiRoot }, app] = await Promise.all([import('../facade/api-root.ts'), import('./borrowed-settings.ts')])
  const display = {
    getAutoBrightnessState: async () => phone.autoBrightness,
    setAutoBrightnessState: async (isOn: boolean) => void Object.assign(phone, { autoBrightness: isOn }),
    getScreenBrightnessLevel: async () => phone.brightness,
    setScreenBrightnessLevel: async (level: number) =>
      void Object.assign(phone, { brightness: Math.floor(level / 10) * 10 }),
    keepScreenOn: async (isOn: boolean) => void Object.assign(phone, { wakefulDisplay: isOn }),
  }
  Object.defineProperty(apiRoot.api, 'display', { value: display })
  app.returnSettings()
  return { borrow: (wanted: Partial<typeof phone>) => app.borrowSettings(apiRoot, wanted) }
}

const becomes = (state: Partial<typeof phone>) => vi.waitFor(() => expect(phone).toMatchObject(state))
const asBefore = { autoBrightness: true, brightness: 40, wakefulDisplay: false }

test('whoever borrows a setting gives it back, in whichever order they come to an end', async () => {
  const { borrow } = await openApp()
  const first = borrow({ autoBrightness: false, brightness: 80 })
  const second = borrow({ brightness: 100 })
  await becomes({ autoBrightness: false, brightness: 100 })
  first()
  await becomes({ autoBrightness: true, brightness: 100 })
  second()
  await becomes(asBefore)
})

test('an app that is closed gives back what it can at once', async () => {
  const { borrow } = await openApp()
  borrow({ autoBrightness: false, brightness: 95, wakefulDisplay: true })
  await becomes({ autoBrightness: false, brightness: 90, wakefulDisplay: true })
  window.dispatchEvent(new Event('pagehide'))
  expect(phone).toEqual(asBefore)
  // Whatever it is afterwards, the customer has chosen it.
  Object.assign(phone, { autoBrightness: false })
  const { borrow: next } = await openApp()
  next({ brightness: 70 })
  await becomes({ autoBrightness: false, brightness: 70 })
})

test('an app that was ended without a word gives it back when it is opened again, but for what has changed since', async () => {
  const { borrow } = await openApp()
  borrow({ autoBrightness: false, brightness: 95, wakefulDisplay: true })
  borrow({ brightness: 100 })
  await becomes({ autoBrightness: false, brightness: 100, wakefulDisplay: true })
  await openApp()
  await becomes(asBefore)

  const { borrow: again } = await openApp()
  again({ autoBrightness: false, brightness: 95 })
  await becomes({ brightness: 90 })
  phone.brightness = 20
  await openApp()
  await becomes({ autoBrightness: true, brightness: 20 })
})
