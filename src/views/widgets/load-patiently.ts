import { sleep } from '#shared'

/** Loads code that the screen can't do without, however often the phone has to ask for it. */
export async function loadPatiently<Module>(load: () => Promise<Module>): Promise<Module> {
  for (let wait = 500; ; wait = Math.min(2 * wait, 10_000)) {
    try {
      return await load()
    } catch {
      await sleep(wait)
    }
  }
}
