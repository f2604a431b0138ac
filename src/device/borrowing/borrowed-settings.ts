import { AudioOutput, CameraPosition } from '#native'
import { debugLog, within } from '#shared'
import { hasLocalStorage, localStorageAccessor } from '../apis/local-storage.ts'
import type { ApiFacade, VantrelInstance } from '../facade/api-facade.ts'
import { apiRoot } from '../facade/api-root.ts'
import { readFrom } from '../model/device-value.ts'

const log = debugLog('qor:device:borrowed')

interface Setting<Value> {
  /** Missing where the phone can't tell. */
  read?(api: ApiFacade): Promise<Value | undefined>
  write(api: ApiFacade, value: Value): Promise<unknown>
  /** What it gets back when the phone didn't tell how it was. */
  usual?: Value
}

const typed = <Value>(setting: Setting<Value>) => setting

const writeNamed = (key: string) => (api: ApiFacade, value: unknown) =>
  api.device.settings.set('', [{ key, value }]).promise()

/** The phone's own name for it, and its own units. */
const named = (key: string) => ({
  read: async ({ device }: ApiFacade) => (await readFrom(device.settings, key)) as number | undefined,
  write: writeNamed(key),
})

const flash = (position: CameraPosition) =>
  typed<boolean>({ write: ({ camera }, isLit) => camera.triggerFlashDevice(isLit, position).promise(), usual: false })

/** What the app may change for a while. */
const settings = {
  autoBrightness: typed<boolean>({
    read: ({ display }) => display.getAutoBrightnessState(),
    write: ({ display }, isOn) => display.setAutoBrightnessState(isOn),
  }),
  /** In percent. */
  brightness: typed<number>({
    read: ({ display }) => display.getScreenBrightnessLevel(),
    write: ({ display }, percent) => display.setScreenBrightnessLevel(percent),
  }),
  /** In percent. */
  mediaVolume: typed<number>({
    read: ({ audio }) => audio.getDeviceVolume(AudioOutput.Loudspeaker),
    write: ({ audio }, percent) => audio.setDeviceVolume(AudioOutput.Loudspeaker, percent),
  }),
  displayAutoScreenBrightness: typed<number>(named('displayAutoScreenBrightness')),
  displayScreenBrightnessLevel: typed<number>({ ...named('displayScreenBrightnessLevel'), usual: 50 }),
  keepScreenOn: typed<'true' | 'false'>({ write: writeNamed('keepScreenOn'), usual: 'false' }),
  /** Androids keep it on for the app alone. */
  wakefulDisplay: typed<boolean>({ write: ({ display }, isOn) => display.keepScreenOn(isOn), usual: false }),
  /** Borrowed only while it is on, by what may turn it off. */
  bluetooth: typed<boolean>({ write: ({ connectivity }, isOn) => connectivity.setBluetoothState(isOn), usual: true }),
  rearFlash: flash(CameraPosition.Rear),
  frontFlash: flash(CameraPosition.Front),
}

type SettingName = keyof typeof settings
type ValueOf<Name extends SettingName> = (typeof settings)[Name] extends Setting<infer Value> ? Value : never

interface Loan {
  api: ApiFacade
  name: SettingName
  /** What the phone gets back. */
  before: unknown
  /** What the phone has made of the value that the app gave it. */
  given: unknown
}

/** What has yet to be given back, in the order in which it was borrowed. */
const loans: Loan[] = []

const notes = () => localStorageAccessor<{ loans: Omit<Loan, 'api'>[] }>('borrowedSettings', { loans: [] })

/** The phone that the app runs on may end it at any time. */
function note(owed: Loan[]): void {
  const own = owed.filter(({ api }) => api === apiRoot.api)
  if (hasLocalStorage()) void notes().updateStorage({ loans: own.map(({ api: _, ...loan }) => loan) })
}

/** What was changed on a phone is put back before it is read again. */
const turns = new WeakMap<ApiFacade, Promise<void>>()

function inTurn(api: ApiFacade, change: () => Promise<void>): void {
  turns.set(api, (turns.get(api) ?? Promise.resolve()).then(change).catch(log))
}

/** Changes settings of a phone, in that order; `undefined` leaves one as it is for now. Returns the way to put them back. */
export function borrowSettings(
  { api }: VantrelInstance,
  wanted: { [Name in SettingName]?: ValueOf<Name> | undefined },
): () => void {
  returnSettings()
  const borrowed: Loan[] = []
  inTurn(api, async () => {
    for (const [name, value] of Object.entries(wanted)) {
      const loan = { api, name: name as SettingName, before: undefined, given: value }
      borrowed.push(loan)
      await borrow(loan)
    }
  })
  return () =>
    inTurn(api, async () => {
      for (const loan of borrowed.reverse()) await giveBack(loan)
    })
}

let isReturned = false

/** Gives back, once, what was borrowed when the app was last closed, but for what the customer has changed since. */
export function returnSettings(): void {
  if (isReturned) return
  isReturned = true
  const { api } = apiRoot
  inTurn(api, async () => {
    if (!hasLocalStorage()) return
    const left = (await notes().getEntry('loans')).map(loan => ({ ...loan, api }))
    loans.push(...left)
    for (const loan of left.reverse()) {
      const now = await ask(loan)
      if (now === undefined || now === loan.given) await giveBack(loan)
      else forget(loan)
    }
  })
}

// Whatever the phone answers comes too late.
globalThis.addEventListener?.('pagehide', () => {
  for (const loan of loans.toReversed()) void tell(loan, loan.before)
  note([])
})

async function borrow(loan: Loan): Promise<void> {
  const { given: wanted } = loan
  loan.before = (await ask(loan)) ?? settings[loan.name].usual
  loan.given ??= loan.before
  if (loan.before !== undefined) {
    loans.push(loan)
    note(loans)
  }
  if (wanted === undefined || wanted === loan.before) return
  await tell(loan, wanted)
  loan.given = (await ask(loan)) ?? wanted
  note(loans)
}

/** What was borrowed once more since then gets it back later. */
async function giveBack(loan: Loan): Promise<void> {
  const place = loans.indexOf(loan)
  if (place < 0) return
  const next = loans.slice(place + 1).find(({ api, name }) => api === loan.api && name === loan.name)
  if (next) next.before = loan.before
  else if ((await ask(loan)) !== loan.before && !(await tell(loan, loan.before))) return
  forget(loan)
}

function forget(loan: Loan): void {
  loans.splice(loans.indexOf(loan), 1)
  note(loans)
}

/** A phone that does not answer holds up nothing, in milliseconds. */
const patience = 3000

async function ask({ api, name }: Loan): Promise<unknown> {
  return attempt(name, async () => settings[name].read?.(api))
}

/** Whether the phone has taken it. */
async function tell({ api, name }: Loan, value: unknown): Promise<boolean> {
  const write = async () => {
    await (settings[name] as Setting<unknown>).write(api, value)
    return true
  }
  return (await attempt(name, write)) ?? false
}

const attempt = <Answer>(name: SettingName, call: () => Promise<Answer>) =>
  within(
    patience,
    call().catch(error => void log(`The phone kept ${name}`, error)),
  )
