import { apiRoot, type Device, type VantrelInstance } from '#device'
import { type Deferred, debugLog, deferred, PreconditionName, within } from '#shared'
import { getMatchingRomsUri, type RomStores } from './rom-matching.ts'

const log = debugLog('qor:flows:flash:handlers:preconditions:romAvailable')

/** How long the computer may take to say that it has a file, in milliseconds. After that it is downloading it. */
const presenceTime = 1500

interface RomContext {
  device: Device
  stores: RomStores
  romResourceUri?: string | undefined
  vantrel?: VantrelInstance
}

/** Ends the latest test. */
let stopSignal: Deferred<false> | undefined

/** Answers the newest system that the computer has for the phone, and downloads the newest of all where it has none. */
export async function testRomAvailable({ device, stores, romResourceUri, vantrel = apiRoot }: RomContext) {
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

  const stop = deferred<false>()
  stopSignal = stop
  let isStopped = false
  void stop.promise.then(() => {
    isStopped = true
  })
  const monitors: { callStop(): unknown }[] = []
  const monitor = (uri: string) => {
    const running = vantrel.api.lrm.monitorResource(uri)
    monitors.push(running)
    return running
  }
  const search = async (): Promise<string | false> => {
    for (const uri of candidates) {
      if (isStopped) return false
      const running = monitor(uri)
      const isPresent = await within(
        presenceTime,
        running.promise().then(
          () => true,
          () => false,
        ),
      )
      if (isPresent) {
        log('(testRomAvailable) Rom %s already downloaded', uri)
        return uri
      }
      running.callStop()
    }
    if (isStopped) return false
    log("(testRomAvailable) Roms still doesn't exists, downloading: %s", newest)
    await monitor(newest).promise()
    return newest
  }
  const outcome = await Promise.race([stop.promise, search().catch(() => false as const)])
  for (const running of monitors) running.callStop()
  return outcome
}

export const romAvailable = {
  id: PreconditionName.RomAvailable,
  test: testRomAvailable,
  stop() {
    log('(testRomAvailable) Stop called')
    stopSignal?.resolve(false)
  },
}
