/*
 * Simulates a tool that installs a system on a phone, firing its states, printed lines, progress
 * and exit code. Runs queue on a shared promise, and `end` lets the next one start, so each way
 * out after queueing must go through it.
 */
import type { serviceTables } from '#native/services'
import { deferred, sleep } from '#shared'
import type { Handlers } from '../../phone/handlers.ts'
import { cableOnPort } from '../cables.ts'
import { findRom } from '../rom-catalogue.ts'
import { installSystem } from '../system.ts'

/** The computer runs one of them at a time. */
let turn = Promise.resolve()

const exitCodes = { done: 0, aborted: 2, phoneGone: 7 }

export const vendorTool: Handlers<typeof serviceTables.vendorTool> = {
  getSupportedTools: () => ['odin', 'iDeviceRestore'],
  async launchVendorTool({ deviceHandle, options, progressMarkers }, { fire, hear, stopped }) {
    const rom = findRom(String(options.RomInTarPath))
    if (!rom) throw new Error('There is no such system')
    let isAborted = false
    const abort = () => {
      isAborted = true
    }
    hear('abort', abort)
    // It ends with the program that launched it, too.
    void stopped().then(abort)
    const over = deferred()
    // Taken before `turn` is extended: a run that awaited the new `turn` would wait for itself.
    const before = turn
    turn = turn.then(() => over.promise)
    // A free turn wins against the 50 ms, so "waiting" is fired only when another run really holds
    // this one up.
    const isFree = await Promise.race([before.then(() => true), sleep(50).then(() => false)])
    if (!isFree) fire('state', 'waiting')
    await before
    let overdue: ReturnType<typeof setInterval> | undefined
    const end = (code: number) => {
      clearInterval(overdue)
      over.resolve()
      fire('exitCode', code)
      return code
    }
    // Aborted while still queueing, the run ends with code 2 and the phone is untouched.
    if (isAborted) return end(exitCodes.aborted)

    fire('state', 'starting')
    // Fires again at each interval until `end`, and doesn't stop the run by itself.
    if (options.TimeoutIntervalMs) overdue = setInterval(() => fire('timeout'), Number(options.TimeoutIntervalMs))
    const printed = new Set<string>()
    const phone = cableOnPort(deviceHandle)?.state
    // Compares the state object, so a different phone on the same port counts as gone.
    const isThere = () => phone !== undefined && cableOnPort(deviceHandle)?.state === phone
    for (let percent = 0; percent <= 100; percent += 1) {
      await sleep(80)
      if (!phone || !isThere()) {
        fire('stderrComment', 'The connection to the phone was lost')
        return end(exitCodes.phoneGone)
      }
      // From now on there is no whole system on it.
      phone.change({ waitsForSystem: true })
      // Checked after the change above, so a phone whose run is aborted here stays without a
      // system.
      if (isAborted) return end(exitCodes.aborted)
      for (const { substring, percent: from } of progressMarkers) {
        if (from <= percent && !printed.has(substring)) fire('stdoutComment', substring)
        printed.add(from <= percent ? substring : '')
      }
      fire('progress', percent)
    }
    if (!phone || !isThere()) return end(exitCodes.phoneGone)
    installSystem(phone, rom)
    return end(exitCodes.done)
  },
}
