import { apiRoot } from '#device'
import { DownloadState, sleep } from '#shared'
import { log } from './flash-run.ts'
import type { DownloadProgress } from './preconditions.ts'
import { downloadStateOf } from './rom-selection.ts'

const lookTime = 500
/** A download that got nothing for so long, in milliseconds, is none. */
const standstillTime = 8000

/** Follows how far a system's file is on its way to this computer. Which system that is may change meanwhile. */
export function followDownload(uriNow: () => string | undefined, signal: AbortSignal) {
  const download: { progress: DownloadProgress | undefined } = { progress: undefined }
  let uri: string | undefined
  let start = { time: 0, bytes: 0 }
  let last = start

  const look = async (): Promise<DownloadProgress | undefined> => {
    const wanted = uriNow()
    const [file] = wanted ? await apiRoot.api.lrm.getResources([wanted]).promise() : []
    const { bytesTransferred: bytes = 0, totalSizeInBytes: size = 0 } = file ?? {}
    const time = Date.now()
    if (wanted !== uri) start = last = { time, bytes }
    uri = wanted
    const state = file && downloadStateOf(file)
    if (!size || state === DownloadState.Completed || state === DownloadState.Error) return undefined
    if (bytes > last.bytes) last = { time, bytes }
    if (time - last.time > standstillTime) return undefined
    const speed = (bytes - start.bytes) / Math.max(time - start.time, 1)
    const minutes = speed > 0 ? Math.ceil((size - bytes) / speed / 60_000) : ''
    return { percent: Math.floor((bytes / size) * 100), minutes }
  }
  const follow = async () => {
    for (;;) {
      download.progress = await look().catch(error => void log.logError(error))
      await sleep(lookTime, signal)
    }
  }
  void follow()
  return download
}
