import { apiRoot, type Device, type VantrelInstance } from '#device'
import { debugLog, deferred, whenAborted, within } from '#shared'
import { getMatchingRomsUri, type RomStores } from './rom-matching.ts'

const log = debugLog('qor:flows:flash:handlers:preconditions:romAvailable')

/** How long the computer may take to say that it has a file, in milliseconds. After that it is downloading it. */
const presenceTime = 1500

interface RomContext {
  device: Device
  stores: RomStores
  romResourceUri?: string | undefined
  vantrel?: VantrelInstance
  signal?: AbortSignal | undefined
}

/** Answers the newest system that the computer has for the phone, and downloads the newest of all where it has none. */
export async function testRomAvailable({ device, stores, romResourceUri, vantrel = apiRoot, signal }: RomContext) {
  const {
    devicesStoreConfiguration: devices,
    romsStoreConfiguration: roms,
    carrierMappingConfiguration: carriers,
  } = stores
  if (!devices || !roms) {
    log('(testRomAvailable) stores are empty - returning false')
    return false
  }
  const candidates = romResourceUri
    ? [romResourceUri]
    : await getMatchingRomsUri(device, devices, roms, carriers).catch(() => [])
  const [newest] = candidates
  if (!newest) {
    log('(testRomAvailable) Not found any configured rom for current device')
    return false
  }

  const stopped = deferred<false>()
  const forget = signal && whenAborted(signal, () => stopped.resolve(false))
  const monitors: { callStop(): unknown }[] = []
  const monitor = (uri: string) => {
    const running = vantrel.api.lrm.monitorResource(uri)
    monitors.push(running)
    return running
  }
  const search = async (): Promise<string | false> => {
    for (const uri of candidates) {
      if (signal?.aborted) return false
      if (await isOnComputer(uri, monitor)) {
        log('(testRomAvailable) Rom %s already downloaded', uri)
        return uri
      }
    }
    if (signal?.aborted) return false
    log("(testRomAvailable) Roms still doesn't exists, downloading: %s", newest)
    await monitor(newest).promise()
    return newest
  }
  const outcome = await Promise.race([stopped.promise, search().catch(() => false as const)])
  forget?.()
  for (const running of monitors) running.callStop()
  return outcome
}

/** Whether the computer has a system's file. */
export async function isOnComputer(
  uri: string,
  monitor: VantrelInstance['api']['lrm']['monitorResource'] = uri => apiRoot.api.lrm.monitorResource(uri),
): Promise<boolean> {
  const running = monitor(uri)
  const found = running.promise().then(
    () => true,
    () => false,
  )
  const isThere = await within(presenceTime, found)
  running.callStop()
  return isThere === true
}
