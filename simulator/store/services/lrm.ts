import type { serviceTables } from '#native/services'
import { ProcessingState, sleep } from '#shared'
import type { Handlers } from '../../phone/handlers.ts'
import { isOnline } from '../../phone/phone-state.ts'
import { findRom, type Rom } from '../rom-catalogue.ts'

const folder = 'C:\\Quillor\\Downloads'
/** In bytes a tick, of so many milliseconds. */
const speed = 90_000_000
const tick = 100

/** How much of each file is here, and who downloads it now. */
const files = new Map<string, { bytes: number; downloads: number }>()

function fileOf({ id }: Rom) {
  const file = files.get(id) ?? { bytes: 0, downloads: 0 }
  files.set(id, file)
  return file
}

/** Downloads what is asked for, for as long as somebody waits for it. */
export const lrm: Handlers<typeof serviceTables.lrm> = {
  async monitorResource({ resourceUri }, call) {
    const rom = findRom(resourceUri)
    if (!rom) throw new Error(`There is no file "${resourceUri}"`)
    const file = fileOf(rom)
    let isWanted = true
    void call.stopped().then(() => {
      isWanted = false
    })
    file.downloads += 1
    while (isWanted && file.bytes < rom.size) {
      await sleep(tick)
      if (isOnline(call.now)) file.bytes = Math.min(rom.size, file.bytes + speed / file.downloads)
    }
    file.downloads -= 1
    if (file.bytes < rom.size) throw new Error('Nobody waits for this file any more')
    return { absolutePath: pathOf(rom) }
  },
  getResources: ({ resourcesUri }) =>
    resourcesUri.map(uri => {
      const rom = findRom(uri)
      if (!rom) return { id: uri.replace(/^lrm:\/\/file\//, ''), status: ProcessingState.NotFound }
      const { bytes, downloads } = fileOf(rom)
      const isHere = bytes >= rom.size
      return {
        id: rom.id,
        status: isHere ? ProcessingState.Ready : ProcessingState.Processing,
        lrmStatus: isHere ? 'Available' : downloads > 0 ? 'Downloading' : 'Unknown',
        downloadStatus: isHere ? 'Transferred' : downloads > 0 ? 'Transferring' : 'Suspended',
        bytesTransferred: bytes,
        totalSizeInBytes: rom.size,
        absolutePath: pathOf(rom),
        ...(isHere && { sha256: rom.sha256 }),
      }
    }),
  changeResourcesPriority() {},
  getDownloadPath: () => folder,
}

const pathOf = ({ id }: Rom) => `${folder}\\${id}.zip`
