import type { Sent } from '#contracts'
import type { RomRow, RomSelectionView } from '#contracts/stores'
import { apiRoot, type StorageUsage } from '#device'
import type { Translate } from '#engine'
import type { ResourceStatus } from '#native'
import { DownloadState, deferred, localNumbers, ProcessingState, RomField, whenAborted } from '#shared'
import { catalogueIdentifiers, type DeviceStoreRecord, loadDomainConfiguration } from '../../toolkit/index.ts'
import { type FlashDocument, type FlashRomMetadata, flashedDeviceDocument } from './flash-document.ts'
import { translateActions } from './preconditions.ts'
import type { DeviceIdentifiers } from './rom-matching.ts'
import { getRomsSubtree, log, readHostIdentifiers } from './rom-subtree.ts'
import { FlashTextKey as Key } from './text-keys.ts'

const resourcePrefix = 'lrm://file/'
const usualInterval = 30_000

/** A system, and how its file stands on this computer. */
export type RomInfo = ResourceStatus & FlashRomMetadata

/** A system for the phones of one model. */
interface Offer extends DeviceIdentifiers {
  uri: string
  friendlyName: string
}

const rowId = ({ uri, os, make, model }: Offer) => [uri, os, make, model].join('.')

/** How a download stands, where the computer does not say how the file does. */
const downloadStates: Partial<Record<string, DownloadState>> = {
  Error: DownloadState.Error,
  'Transient Error': DownloadState.Error,
  Connecting: DownloadState.Downloading,
  Transferring: DownloadState.Downloading,
  Transferred: DownloadState.Completed,
  Acknowledged: DownloadState.Completed,
}

export function downloadStateOf({ lrmStatus, downloadStatus = '' }: Partial<ResourceStatus>): DownloadState {
  if (lrmStatus === 'Unknown') return downloadStates[downloadStatus] ?? DownloadState.Queued
  if (lrmStatus === 'Available') return DownloadState.Completed
  return lrmStatus === 'Downloading' ? DownloadState.Downloading : DownloadState.Queued
}

const stateCaptions: Record<DownloadState, Key> = {
  [DownloadState.Completed]: Key.LRMStatusDone,
  [DownloadState.Downloading]: Key.LRMStatusInProgress,
  [DownloadState.Queued]: Key.LRMStatusQueued,
  [DownloadState.Error]: Key.LRMStatusError,
}

const inGigabytes = (bytes = 0) => localNumbers((bytes / 1024 ** 3).toFixed(2))

/** The systems for the phones of a make, to choose from. Their state is read anew until the signal aborts. */
export async function createRomSelectionHelper(
  document: FlashDocument,
  tx: Translate,
  facts: Pick<DeviceStoreRecord, 'os' | 'make'>,
  signal: AbortSignal,
) {
  log.log('getting roms sub tree with device identifiers: %s %s', facts.os, facts.make)
  const { lrm, storage } = apiRoot.api
  const identifiers = await readHostIdentifiers()
  const [entries, downloadPath] = await Promise.all([
    getRomsSubtree(facts, identifiers),
    lrm.getDownloadPath().catch(log.logError),
  ])
  if (entries.length === 0) throw new Error('No roms data - missing configuration')
  if (!downloadPath) throw new Error('Missing lrm download path')

  const metadata: Record<string, FlashRomMetadata> = Object.assign({}, ...entries.map(({ data }) => data.metadata))
  const offers = (await Promise.all(entries.map(readOffers))).flat()
  const uris = entries.flatMap(({ data }) => Object.keys(data.metadata ?? {}))
  const romsInfo: Record<string, RomInfo> = {}
  let usage: StorageUsage = { free: 0, total: 0, used: 0 }
  const listeners = new Set<() => void>()

  async function refresh(): Promise<void> {
    log.log('getting LRM status of %j', uris)
    const [resources, latest] = await Promise.all([
      lrm.getResources(uris).promise().catch(log.logError),
      (storage.getStorageUsageByPath(downloadPath ?? '') as Promise<StorageUsage>).catch(log.logError),
    ])
    usage = latest ?? { free: 0, total: 0, used: 0 }
    for (const resource of resources ?? []) {
      const uri = `${resourcePrefix}${resource.id}`
      const rom = metadata[uri]
      if (resource.status === ProcessingState.NotFound) {
        log.log('rom ID of %s is missing in configuration - no lrm details can be retrieved', uri)
      } else if (rom) romsInfo[uri] = { ...resource, ...rom }
    }
    for (const listener of listeners) listener()
  }
  const first = deferred()
  void refresh().then(first.resolve)

  const { romsSelection, icons, prompts } = document
  const table = (): Sent<RomSelectionView['input']['table']> => ({
    head: romsSelection.tableHeader.map(({ label = '', ...column }) => ({ ...column, label: tx(label) })),
    body: offers.flatMap(offer => {
      const rom = romsInfo[offer.uri]
      return rom ? [rowOf(offer, rom)] : []
    }),
  })

  function rowOf(offer: Offer, rom: RomInfo): Sent<RomRow> {
    const state = downloadStateOf(rom)
    const { bytesTransferred = 0, totalSizeInBytes = 0, absolutePath = '', errorCode, errorDescription = '' } = rom
    const values: Partial<Record<string, Sent<RomRow>['cols'][number]['value'] | false>> = {
      [RomField.DeviceMake]: offer.make,
      [RomField.DeviceModel]: offer.friendlyName,
      [RomField.DeviceModelVariant]: offer.model,
      [RomField.DeviceOs]: rom.osVersion,
      [RomField.RomCarrier]: rom.os?.toLowerCase() === 'android' && rom.carrier,
      [RomField.FileName]: absolutePath.slice(absolutePath.lastIndexOf('\\') + 1),
      [RomField.FileSize]: tx(Key.RomSelectionFileSize, { fileSize: inGigabytes(totalSizeInBytes) }),
      [RomField.DownloadingStatus]: tx(stateCaptions[state]),
      [RomField.DownloadingPercent]: totalSizeInBytes && (bytesTransferred / totalSizeInBytes) * 100,
    }
    return {
      id: rowId(offer),
      cols: romsSelection.tableHeader.map(({ id }) => ({ id, value: values[id] || '' })),
      rowState: state,
      errorState: errorCode
        ? { code: errorCode, description: tx(romsSelection.errorCodes[errorCode] ?? errorDescription) }
        : undefined,
    }
  }

  const strings = () => ({
    title: tx(Key.RomSelectionTitle),
    subtitle: tx(Key.RomSelectionSubTitle),
    body: tx(Key.RomSelectionBody),
    largeFilesWarning: tx(Key.RomSelectionNote),
    selectAll: tx(Key.RomSelectionFilterSelectAll),
  })

  return {
    romsInfo,
    /** How the systems stand has been read once. */
    ready: first.promise,
    getRomMetaData: (uri: string) => metadata[uri],
    /** The system of a row that was chosen. */
    findOffer: (id: string) => offers.find(offer => rowId(offer) === id),
    getViewInitialInput(chosenUri?: string): Sent<RomSelectionView['input']> {
      const { title = '', options = [], icon, showCloseButton = true } = prompts.errorRomSelection ?? {}
      const chosen = offers.find(({ uri }) => uri === chosenUri)
      return {
        selectedRowId: chosen && rowId(chosen),
        strings: { ...strings(), freeSpace: '' },
        actions: translateActions(romsSelection.actions, tx),
        table: table(),
        icons: { filterIcon: icons.filterIcon },
        errorPrompt: {
          title: tx(title),
          // Without a choice there is no other way out.
          showCloseButton: showCloseButton || options.length === 0,
          options: options.map(({ id, caption = '', level = 'primary' }) => ({ id, caption: tx(caption), level })),
          icon: icon ?? { icon: 'info', iconType: 'material' },
        },
      }
    },
    updateInputWithRomsInfo: (): Partial<Sent<RomSelectionView['input']>> => ({
      strings: {
        ...strings(),
        freeSpace: tx(Key.RomSelectionFreeHDSpace, {
          free: inGigabytes(usage.free),
          total: inGigabytes(usage.total),
          used: inGigabytes(usage.used),
        }),
      },
      table: table(),
    }),
    /** Tells whenever the state of the systems has been read anew, for as long as somebody looks at them. */
    follow(listener: () => void, whileShown: AbortSignal): void {
      listeners.add(listener)
      const timer = setInterval(refresh, romsSelection.updateInterval || usualInterval)
      const stop = () => {
        listeners.delete(listener)
        clearInterval(timer)
      }
      for (const over of [signal, whileShown]) whenAborted(over, stop)
    },
  }
}
export type RomSelectionHelper = Awaited<ReturnType<typeof createRomSelectionHelper>>

async function readOffers({ identifiers, data }: Awaited<ReturnType<typeof getRomsSubtree>>[number]): Promise<Offer[]> {
  const [os, make, model] = identifiers.device ?? []
  if (!os || !make || !model) return []
  const { friendlyName = '' } = await loadDomainConfiguration(
    flashedDeviceDocument,
    catalogueIdentifiers(make, model, os),
  ).catch(() => ({ friendlyName: '' }))
  return Object.keys(data.metadata ?? {}).map(uri => ({ uri, os, make, model, friendlyName }))
}
