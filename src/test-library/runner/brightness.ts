import type { VantrelInstance } from '#device'
import { within } from '#shared'
import type { BrightnessRequest } from '../registry/test-params.ts'
import { logError } from '../widgets/log.ts'

/** One test's brightness is put back before the next one's is read. */
let lastChange: Promise<unknown> = Promise.resolve()

/** Gives the screen the brightness that a test needs. Returns the way to put back what was there before. */
export function applyBrightness({ api }: VantrelInstance, wanted: BrightnessRequest | undefined): () => void {
  if (!wanted) return () => {}
  const { display } = api
  const automatic = setting('automatic brightness', {
    read: () => display.getAutoBrightnessState(),
    write: isOn => display.setAutoBrightnessState(isOn),
  })
  const level = setting('the brightness', {
    read: () => display.getScreenBrightnessLevel(),
    write: percent => display.setScreenBrightnessLevel(percent),
  })
  inTurn(async () => {
    await automatic.apply(typeof wanted.autoBrightness === 'boolean' ? wanted.autoBrightness : undefined)
    await level.apply(typeof wanted.level === 'number' ? wanted.level : undefined)
  })
  return () =>
    inTurn(async () => {
      await automatic.restore()
      await level.restore()
    })
}

function inTurn(change: () => Promise<void>): void {
  lastChange = lastChange.then(change)
}

/** A phone that does not answer holds up nothing, in milliseconds. */
const patience = 3000

/** A setting of the phone that is changed for a while. What could not be read is not put back. */
function setting<Value extends number | boolean>(
  name: string,
  { read, write }: { read(): Promise<Value>; write(value: Value): Promise<unknown> },
) {
  let before: Value | undefined
  const attempt = <Answer>(call: () => Promise<Answer>) =>
    within(
      patience,
      call().catch(error => void logError(`The phone kept ${name}`, error)),
    )
  const change = async (from: Value | undefined | void, to: Value | undefined) => {
    if (to !== undefined && from !== to) await attempt(() => write(to))
  }
  return {
    async apply(wanted: Value | undefined): Promise<void> {
      before = (await attempt(read)) ?? undefined
      await change(before, wanted)
    },
    async restore(): Promise<void> {
      if (before !== undefined) await change(await attempt(read), before)
    },
  }
}
