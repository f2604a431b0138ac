import { type Device, StorageKind, TransferContentType } from '#device'
import type { TransferItem } from '#native'
import { DeviceQueryField, deferred, FlowExitCode, isRecord, MobilePlatform, TransferRole, whenAborted } from '#shared'
import {
  createBackStages,
  createFlowLogger,
  type GatheredDeviceDetails,
  runPermissionsFlow,
} from '../../toolkit/index.ts'
import { readClosedTypes, readUnwritableTypes } from './closed-types.ts'
import { DataSelectionEntries, type SelectionEntry, totalBytesOf } from './data-selection-entries.ts'
import type { hearFlow } from './flow-events.ts'
import { listContent, tryAgain, unlessSilent } from './list-content.ts'
import { confirms, exitCodeFor, sayGoodbye, type TransferStage } from './sub-flow.ts'
import { type TransferDataTypeKey, type TransferStore, transferDocument } from './transfer-document.ts'
import { contentTypeOf, dataTypeKeyOf, mediaTypes } from './transfer-item.ts'
import type { TransferReporter } from './transfer-reporter.ts'
import { friendlyNameOf } from './transfer-session.ts'
import type { TransferSessionLog } from './transfer-session-log.ts'
import { DataSelectionTextKey as TextKey } from './transfer-texts.ts'

const log = createFlowLogger('transfer:dataSelection')

/** What iPhones take from an Android. */
const crossPlatformTypes = [TransferContentType.Contacts, TransferContentType.Images, TransferContentType.Video]

export interface DataSelectionFlowInput {
  store: TransferStore
  device: Device
  targetDevice: Device
  targetDetails: GatheredDeviceDetails
  /** Settles when nothing can be agreed with the target any more. */
  leftAlone: Promise<unknown>
  /** What the target's flow says. */
  targetWords: ReturnType<typeof hearFlow<'permissionsRequested' | 'targetAborted'>>
  /** On the target, in bytes. */
  freeStorage: number
  /** Fails when the target has fallen silent. */
  pingTargetPromise: Promise<never>
  reporter: TransferReporter
  sessionLog: TransferSessionLog
}

export interface DataSelection {
  selected: SelectionEntry[]
  /** The kinds that the customer does not let the app read or write. */
  closed: TransferDataTypeKey[]
  /** The kinds of which the old phone did not tell all. */
  untold: TransferDataTypeKey[]
}

/** Has the customer choose on the old phone what to move: what there is, without the media that the new one has already. */
export const dataSelectionFlow: TransferStage<DataSelectionFlowInput, DataSelection> = async toolkit => {
  const { input, action, signal, strings, tx, view, views } = toolkit
  const { store, device, targetDevice, leftAlone, targetWords, freeStorage, pingTargetPromise, reporter, sessionLog } =
    input
  const source = device.api.transfer
  const target = targetDevice.api.transfer
  strings(store.strings)
  const stages = createBackStages(toolkit)
  const left = deferred<'left' | FlowExitCode>()
  stages.answer(async () => (await confirms(store, 'exitTransferPrompt', toolkit)) && left.resolve('left'), signal)
  void Promise.race([targetWords.targetAborted, leftAlone]).then(() => left.resolve(FlowExitCode.Restart))

  try {
    await action(Promise.race([target.emitSourceFlowEvent('sourceFlowListening', {}), pingTargetPromise]))
  } catch (error) {
    return { exitCode: exitCodeFor(error) }
  }
  const isOver = Promise.race([left.promise, pingTargetPromise.catch(exitCodeFor)])
  const offered = await action(Promise.race([offeredTypes(), isOver]))
  if (typeof offered === 'string') return leave(offered)
  const entries = new DataSelectionEntries(store, tx, freeStorage, offered)
  const permissions = stages.run(runPermissionsFlow, {
    device,
    logger: reporter.logger,
    flowId: transferDocument.name,
    permissionsListForRequest: store.requiredPermissions.dataSelection,
  })
  const asked = await action(Promise.race([permissions, isOver]))
  if (typeof asked === 'string') return leave(asked)

  /** Aborts when nothing more is to be listed. */
  const listing = new AbortController()
  whenAborted(signal, () => listing.abort())
  let listings = 2
  // With it the customer sees that they have the right phone. It tells its own name later.
  const draw = () => entries.getDataSelectionInput(listings > 0, friendlyNameOf(input.targetDetails.deviceInfo, tx))
  const selection = view(0, views.DataSelection, draw())
  const refresh = () => selection.updateIfShown(draw())
  selection.on('selectionChanged', choice => {
    entries.updateSelectedItem(choice)
    refresh()
  })
  selection.on('selectAll', ({ isSelected }) => {
    entries.selectAll(isSelected)
    refresh()
  })
  void listSource().catch(log.logError).then(endListing)
  void listTarget().catch(log.logError).then(endListing)

  const outcome = await action(Promise.race([selection, isOver]))
  listing.abort()
  if (typeof outcome === 'string') return leave(outcome)
  reportSelection()
  return {
    exitCode: FlowExitCode.Continue,
    data: {
      selected: entries.getSelectedList(),
      closed: entries.getClosedTypes(),
      untold: entries.getUntoldTypes(),
    },
  }

  async function leave(way: 'left' | FlowExitCode) {
    if (way !== 'left') return { exitCode: way }
    await sayGoodbye(TransferRole.Source, targetDevice)
    return { exitCode: FlowExitCode.Restart }
  }

  function endListing(): void {
    listings -= 1
    refresh()
  }

  async function offeredTypes(): Promise<TransferDataTypeKey[]> {
    const [from, to] = await Promise.all([osOf(device), osOf(targetDevice)])
    const isToIos = from !== MobilePlatform.IOs.toLowerCase() && to === MobilePlatform.IOs.toLowerCase()
    const types = isToIos ? crossPlatformTypes : await source.getSupportedContentTypes()
    const offered = types.flatMap(type => dataTypeKeyOf(type) ?? [])
    return offered.filter(key => store.dataTypes.some(({ type }) => type === key))
  }

  async function listSource(): Promise<void> {
    const closed = await readClosedTypes(device, store.requiredPermissions.dataSelection).catch(log.logError)
    entries.close(closed ?? [], TextKey.DataSelectionNotReadableCaption)
    const offered = entries.offered()
    if ((await osOf(device)) !== 'ios') {
      const data = Object.entries(store.dataTypesBlacklist).map(([key, blackList]) => ({
        type: contentTypeOf(key as TransferDataTypeKey),
        blackList,
      }))
      const scan = () => unlessSilent(() => source.control({ name: 'scanBlackList', data }), listing.signal)
      await scan().catch(error => {
        log.logError(error)
        return tryAgain(scan, listing.signal)
      })
    }
    entries.setTotals(await countItems(device, offered, listing.signal))
    const listener = {
      hear(items: TransferItem[]) {
        entries.addItems(items)
        refresh()
      },
      forget: (type: TransferDataTypeKey) => entries.forgetItems(type),
      isWhole: (type: TransferDataTypeKey) => entries.isWhole(type),
    }
    entries.finishTypes(await listContent(device, offered, listener, listing.signal))
  }

  /** The target has asked its own customer first. */
  async function listTarget(): Promise<void> {
    await targetWords.permissionsRequested
    const closed = await readUnwritableTypes(targetDevice, store.requiredPermissions.receiveContent).catch(log.logError)
    entries.close(closed ?? [], TextKey.DataSelectionNotAllowedCaption)
    const types = (await target.getSupportedContentTypes()).flatMap(type => dataTypeKeyOf(type) ?? [])
    const media = entries.offered().filter(type => mediaTypes.includes(type) && types.includes(type))
    await listContent(targetDevice, media, { hear: items => entries.addTargetItems(items) }, listing.signal)
  }

  function reportSelection(): void {
    for (const entry of entries.all) {
      const { type, isSelected, isSupported, items } = entry
      const size = totalBytesOf(entry)
      const data = { type, totalItems: items.length, totalSize: size }
      reporter.logAvailableItems(data)
      if (isSelected) reporter.logSelectedData(data)
      sessionLog.updateTransferableLog(type, {
        selected: isSelected,
        supported: isSupported,
        filesCount: items.length,
        size,
      })
    }
  }
}

async function osOf(device: Device): Promise<string> {
  const { [DeviceQueryField.OS]: os = '' } = await device.query([DeviceQueryField.OS])
  return os.toLowerCase()
}

/** How many of each kind the phone has; nothing where it does not tell. */
async function countItems(device: Device, keys: TransferDataTypeKey[], signal: AbortSignal) {
  const { transfer } = device.api.qorFramework.vantrel.api
  const kinds = [StorageKind.Internal, StorageKind.External]
  const count = () => transfer.getQuantityAndSize(kinds, keys.map(contentTypeOf))
  const counts = await unlessSilent(count, signal).catch(() => undefined)
  const known = Array.isArray(counts) ? counts.filter(isRecord) : []
  return Object.fromEntries(known.map(({ type, quantity }) => [dataTypeKeyOf(Number(type)), Number(quantity) || 0]))
}
