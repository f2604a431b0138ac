import { within } from '#shared'
import { logError } from './log.ts'

interface Setting<Value> {
  /** For developers. */
  name: string
  read(): Promise<Value>
  write(value: Value): Promise<unknown>
  /** Nothing leaves it as it is for now. */
  wanted: Value | undefined
}

/** What one test changed is put back before the next one reads it. */
let lastChange: Promise<unknown> = Promise.resolve()

/** Changes settings of the phone, in that order. Returns the way to put back what was there before. */
export function borrowSettings<Values extends unknown[]>(
  ...settings: { [Place in keyof Values]: Setting<Values[Place]> }
): () => void {
  const borrowed = (settings as Setting<unknown>[]).map(borrow)
  inTurn(async () => {
    for (const { apply } of borrowed) await apply()
  })
  return () =>
    inTurn(async () => {
      for (const { restore } of borrowed) await restore()
    })
}

function inTurn(change: () => Promise<void>): void {
  lastChange = lastChange.then(change)
}

/** A phone that does not answer holds up nothing, in milliseconds. */
const patience = 3000

/** What could not be read is not put back. */
function borrow<Value>({ name, read, write, wanted }: Setting<Value>) {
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
    async apply(): Promise<void> {
      before = (await attempt(read)) ?? undefined
      await change(before, wanted)
    },
    async restore(): Promise<void> {
      if (before !== undefined) await change(await attempt(read), before)
    },
  }
}
