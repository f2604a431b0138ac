/*
 * Simulates downloading system files to the store's computer. The handlers find or make one shared
 * record for each file, mark it as wanted and start `work`, a single loop that adds the bytes tick
 * by tick. `monitorResource` polls its record until the file is whole, while `getResources`
 * answers at once with how things stand.
 */
import type { serviceTables } from '#native/services'
import { ProcessingState, sleep } from '#shared'
import type { Handlers } from '../../phone/handlers.ts'
import { isOnline, type PhoneState } from '../../phone/phone-state.ts'
import { findRom, type Rom } from '../rom-catalogue.ts'

declare module '../../phone/phone-state.ts' {
  interface PhoneState {
    /** The computer has downloaded all systems before, whole or not. */
    hasSystems?: boolean | 'damaged'
  }
}

const folder = 'C:\\Quillor\\Downloads'
/** In bytes a tick, of so many milliseconds. */
const speed = 180_000_000
/**
 * That makes 1.8 GB a second: a file of 4.5 GB takes 25 ticks, about 2.5 seconds.
 */
const tick = 100

/** A file as far as it is here. Those that somebody waits for come first. */
interface Download {
  rom: Rom
  bytes: number
  /**
   * A count and not a flag, so one caller who stops doesn't take the file from another.
   */
  waiting: number
  isQueued: boolean
}

const downloads = new Map<string, Download>()
let current: Download | undefined

function downloadOf(rom: Rom, { hasSystems }: PhoneState): Download {
  // `hasSystems` counts only when the record is made. Changing it later leaves the bytes of a
  // known file as they are.
  const download = downloads.get(rom.id) ?? { rom, bytes: hasSystems ? rom.size : 0, waiting: 0, isQueued: false }
  downloads.set(rom.id, download)
  return download
}

const isHere = ({ rom, bytes }: Download) => bytes >= rom.size

/** Downloads one file after another. */
async function work(call: { readonly now: PhoneState }): Promise<void> {
  // `current` is also the lock. It is set before the first `await`, so a second call finds the
  // loop running and leaves.
  if (current) return
  for (;;) {
    const open = [...downloads.values()].filter(download => !isHere(download))
    // Chosen anew at each tick: a file that somebody waits for overtakes a queued one, which keeps
    // its bytes and goes on later.
    current = open.find(({ waiting }) => waiting > 0) ?? open.find(({ isQueued }) => isQueued)
    if (!current) return
    await sleep(tick)
    // Offline, the loop keeps ticking without adding anything, and goes on where it was once the
    // phone state is online again.
    if (isOnline(call.now)) current.bytes = Math.min(current.rom.size, current.bytes + speed)
  }
}

export const lrm: Handlers<typeof serviceTables.lrm> = {
  async monitorResource({ resourceUri }, call) {
    const rom = findRom(resourceUri)
    if (!rom) throw new Error(`There is no file "${resourceUri}"`)
    const download = downloadOf(rom, call.now)
    let isWanted = true
    void call.stopped().then(() => {
      isWanted = false
    })
    // Must come before `work`, which looks for waiting files at once and would otherwise find none
    // and end.
    download.waiting += 1
    void work(call)
    while (isWanted && !isHere(download)) await sleep(tick)
    download.waiting -= 1
    if (!isHere(download)) throw new Error('Nobody waits for this file any more')
    return { absolutePath: pathOf(rom) }
  },
  getResources({ resourcesUri }, call) {
    return resourcesUri.map(uri => {
      const rom = findRom(uri)
      if (!rom) return { id: uri.replace(/^lrm:\/\/file\//, ''), status: ProcessingState.NotFound }
      const download = downloadOf(rom, call.now)
      // Whoever looks at several will want one of them soon.
      download.isQueued ||= resourcesUri.length > 1
      void work(call)
      // With nothing else under way, asking for two new files answers "Transferring" for the first
      // and "Queued" for the second. A new file asked for alone is "Suspended", as asking doesn't
      // queue it.
      const [lrmStatus, downloadStatus] = isHere(download)
        ? ['Available', 'Transferred']
        : download === current
          ? ['Downloading', 'Transferring']
          : ['Unknown', download.isQueued ? 'Queued' : 'Suspended']
      return {
        id: rom.id,
        status: isHere(download) ? ProcessingState.Ready : ProcessingState.Processing,
        lrmStatus,
        downloadStatus,
        bytesTransferred: download.bytes,
        totalSizeInBytes: rom.size,
        absolutePath: pathOf(rom),
        ...(isHere(download) && { sha256: call.now.hasSystems === 'damaged' ? '' : rom.sha256 }),
      }
    })
  },
  changeResourcesPriority() {},
  getDownloadPath: () => folder,
}

const pathOf = ({ id }: Rom) => `${folder}\\${id}.zip`
