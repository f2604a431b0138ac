import type { DataTransfer, TimelineSession, TransferRealtimeUpdate } from '#contracts/history'
import { TransferItemStatus } from '#device'
import type { Translate } from '#engine'
import {
  formatBytes,
  localNumbers,
  SessionStatus,
  TimelineTransferStatus,
  TransferRole,
  transferDataTypeMap,
} from '#shared'
import { convertSecondsToTimeString } from './time-text.ts'
import type { TransferDataTypeKey, TransferStore } from './transfer-document.ts'
import { batchedTypes } from './transfer-item.ts'
import { TransferSpeed } from './transfer-speed.ts'
import { DataSelectionTextKey as TextKey } from './transfer-texts.ts'

export type InProgressViewData = NonNullable<TransferRealtimeUpdate['inProgress']>
export type TransferSummaryData = NonNullable<TransferRealtimeUpdate['summary']>

interface TypeProgress {
  transferredItems: number
  totalItems: number
  /** Those of them that the source can't send. */
  unreadableItems?: number
}

/** How a transfer stands. The source writes it down for the target before it sends anything. */
export interface TransferProgressRecord {
  targetDeviceName: string
  sourceDeviceName: string
  totalItems: number
  /** Grows by what the records turn out to take. */
  totalBytes: number
  transferredItems: number
  transferredBytes: number
  failedItems: number
  failedBytes: number
  startTime: number
  /** The session's identifier in records. */
  context: string
  progressPerType: Partial<Record<TransferDataTypeKey, TypeProgress>>
  /** The kinds that stay behind, as the customer does not let the app at them. */
  closed?: TransferDataTypeKey[]
  /** The kinds of which some may stay behind, as the source broke off while it told of them. */
  untold?: TransferDataTypeKey[]
}

/** Sends at most one new state of the session in this time, in milliseconds. */
const updateInterval = 1000
const speedUnits = 'MBits/s'

/** The kinds in the order in which the transfer lists them. */
const listedTypes: TransferDataTypeKey[] = [
  'contacts',
  'sms',
  'images',
  'videos',
  'audio',
  'callLogs',
  'calender',
  'documents',
  'apps',
  'wallpaper',
]

interface Setting {
  role: TransferRole
  tx: Translate
  store: TransferStore
  /** What is known beforehand, on the target from the source. */
  progress: Partial<TransferProgressRecord>
}

/** Counts what has been moved, and puts it into words. */
export class TransferProgressModel {
  readonly progress: TransferProgressRecord
  private readonly speed = new TransferSpeed()
  private lastUpdate = 0

  constructor(private readonly setting: Setting) {
    this.progress = {
      targetDeviceName: '',
      sourceDeviceName: '',
      totalItems: 0,
      totalBytes: 0,
      context: '',
      progressPerType: {},
      ...setting.progress,
      transferredItems: 0,
      transferredBytes: 0,
      failedItems: 0,
      failedBytes: 0,
      startTime: Date.now(),
    }
  }

  /** A part of a file has come. */
  updateTransferredBytes(bytes: number): void {
    if (bytes > 0) this.speed.fileBytesArrived(bytes)
    this.countBytes(bytes)
  }

  private countBytes(bytes: number): void {
    if (bytes > 0 && this.progress.transferredBytes === 0) this.speed.startMedia()
    this.progress.transferredBytes += bytes
  }

  /** Items of one kind have come, or could not. `reported` is how much of them was counted while they came. */
  updateProgress(
    { size = 0, result }: { size?: number; result: TransferItemStatus | undefined },
    type: TransferDataTypeKey,
    count: number,
    reported: number,
    batchSize: number,
  ): void {
    const { progress } = this
    if (result !== TransferItemStatus.Ok) {
      progress.failedItems += count
      progress.failedBytes += size
      // Of a file that broke off, nothing stays on the other phone.
      progress.transferredBytes -= reported
      return
    }
    progress.transferredItems += count
    this.updateTransferredBytes(size - reported)
    this.countBytes(batchSize)
    progress.totalBytes += batchSize
    const ofType = progress.progressPerType[type]
    if (ofType) ofType.transferredItems += count
  }

  isFinished(): boolean {
    const { transferredItems, failedItems, totalItems } = this.progress
    return transferredItems + failedItems >= totalItems
  }

  /** How many items of a kind are to come. Where nobody has told, any number may. */
  dueOf(type: TransferDataTypeKey): number {
    if (!this.setting.progress.progressPerType) return Number.POSITIVE_INFINITY
    const { totalItems = 0, unreadableItems = 0 } = this.progress.progressPerType[type] ?? {}
    return totalItems - unreadableItems
  }

  isPartialTransferred(): boolean {
    return this.progress.transferredItems < this.progress.totalItems
  }

  leavesSomething(): boolean {
    const { closed = [], untold = [], progressPerType } = this.progress
    const isShort = Object.values(progressPerType).some(kind => kind.transferredItems < kind.totalItems)
    return isShort || this.isPartialTransferred() || closed.length + untold.length > 0
  }

  hasFailedItems(): boolean {
    return this.progress.failedItems > 0
  }

  /** What the card shows, with the kind that came last. */
  getInProgressData(type?: TransferDataTypeKey): InProgressViewData {
    const { role, tx } = this.setting
    const { targetDeviceName, sourceDeviceName, transferredItems, totalItems, progressPerType } = this.progress
    const title =
      role === TransferRole.Source
        ? tx(TextKey.TransferInProgressSourceTitle, { target: targetDeviceName })
        : tx(TextKey.TransferInProgressTargetTitle, { source: sourceDeviceName })
    const { transferredItems: from = 0, totalItems: of = 0 } = (type && progressPerType[type]) ?? {}
    return {
      title: String(title),
      currentFile: type ? String(tx(TextKey.TransferInProgressFileName, { from, of, type: this.nameOf(type) })) : '...',
      sizeProgress: this.sizeProgress(),
      timeIndication: this.timeIndication(),
      progress: totalItems > 0 ? (100 * transferredItems) / totalItems : 0,
      transferSpeed: this.shownSpeed(false),
      transferUnits: speedUnits,
      hideCancelButton: role === TransferRole.Target,
    }
  }

  private nameOf(type: TransferDataTypeKey): string {
    const { store, tx } = this.setting
    const caption = store.dataTypes.find(each => each.type === type)?.caption
    return caption ? String(tx(caption)) : type
  }

  /** What the summary says as the transfer ends. */
  getSummaryData(): TransferSummaryData {
    const { role, tx } = this.setting
    const { transferredBytes, totalBytes, sourceDeviceName, targetDeviceName, closed, untold } = this.progress
    const sizes = { from: localNumbers(formatBytes(transferredBytes)), of: localNumbers(formatBytes(totalBytes)) }
    const name = (caption: TextKey, types: TransferDataTypeKey[] = []) =>
      types.length > 0 ? tx(caption, { types: types.map(type => this.nameOf(type)).join(', ') }) : []
    const dataSent = [
      tx(TextKey.TransferFilesSummaryDescription, sizes),
      name(TextKey.TransferClosedTypes, closed),
      name(TextKey.TransferUntoldTypes, untold),
    ].flat()
    return {
      role,
      totalTime: convertSecondsToTimeString(this.speed.secondsRunning, tx),
      avgSpeed: localNumbers(`${this.shownSpeed(true).toFixed(1)} ${speedUnits}`),
      dataSent: dataSent.join('. '),
      destination: role === TransferRole.Source ? sourceDeviceName : targetDeviceName,
    }
  }

  /** What it says besides while contacts have yet to get into the address book. */
  tellContactsLeft(left: number): TransferSummaryData['contactsLeft'] {
    const { tx } = this.setting
    if (left === 0) return undefined
    return {
      title: String(tx(TextKey.TransferContactsLeftTitle, { left: localNumbers(`${left}`) })),
      description: String(tx(TextKey.TransferContactsLeftDescription)),
    }
  }

  get secondsRunning(): number {
    return Math.ceil(this.speed.secondsRunning)
  }

  private sizeProgress(): string {
    const { transferredBytes, totalBytes } = this.progress
    const [value = '', unit = ''] = formatBytes(totalBytes).split(' ')
    const decimals = unit === 'MB' || totalBytes < 1024 ** 2 ? 0 : 2
    const from = Number.parseFloat(formatBytes(transferredBytes, decimals, unit))
    const of = decimals === 0 ? Math.round(Number(value)) : Number(value)
    const values = { from: localNumbers(`${from}`), fromInSize: '', of: localNumbers(`${of}`), ofInSize: unit }
    return String(this.setting.tx(TextKey.TransferInProgressTransferBytes, values))
  }

  private timeIndication(): string | undefined {
    const { store, tx } = this.setting
    if (store.inProgress.hideTimeRemaining) return undefined
    const { transferredBytes, totalBytes, progressPerType } = this.progress
    const records = batchedTypes.map(type => progressPerType[type])
    const recordsLeft = records.reduce((sum, each) => sum + (each ? each.totalItems - each.transferredItems : 0), 0)
    const seconds = this.speed.secondsLeft(totalBytes - transferredBytes, recordsLeft)
    const totalTime = seconds === 0 ? '...' : convertSecondsToTimeString(seconds, tx)
    return String(tx(TextKey.TransferInProgressTimeIndication, { totalTime }))
  }

  /** In megabits a second; records, which hardly weigh anything, count a little each. */
  private shownSpeed(isAverage: boolean): number {
    const { transferredBytes, transferredItems } = this.progress
    const speed = this.speed.ofMedia(transferredBytes, isAverage)
    return speed > 0 ? 8 * speed : transferredItems / (10 * this.speed.secondsRunning)
  }

  /** Lists in the session what is due. */
  initSessionTransfer(session: TimelineSession): void {
    const due = listedTypes.flatMap((type): DataTransfer[] => {
      const available = this.progress.progressPerType[type]?.totalItems ?? 0
      const counts = { totalTransferred: 0, available, transferredSize: 0, availableSize: 0 }
      return available > 0
        ? [{ dataType: transferDataTypeMap[type], ...counts, state: TimelineTransferStatus.InProgress }]
        : []
    })
    session.transferInfo = { dataTransfers: due }
  }

  /** So many items of one kind have come together. By that of records the customer sees how long the rest takes. */
  batchArrived(type: TransferDataTypeKey, amount: number): void {
    if (amount > 0 && batchedTypes.includes(type)) this.speed.batchArrived(amount)
  }

  /** Counts in the session what has come of one kind. True when it is time to show that. */
  updateDataTypeDetails(session: TimelineSession, type: TransferDataTypeKey, count: number, bytes: number): boolean {
    for (const transfer of session.transferInfo?.dataTransfers ?? []) {
      if (transfer.dataType === transferDataTypeMap[type]) {
        transfer.totalTransferred = (transfer.totalTransferred ?? 0) + count
        transfer.transferredSize = (transfer.transferredSize ?? 0) + bytes
      } else if (transfer.totalTransferred) transfer.state = TimelineTransferStatus.Complete
    }
    if (Date.now() - this.lastUpdate <= updateInterval) return false
    this.lastUpdate = Date.now()
    return true
  }

  /** The session as it is seen while contacts have yet to get into the address book. */
  withContactsLeft(session: TimelineSession, left: number): TimelineSession {
    const dataTransfers = session.transferInfo?.dataTransfers?.map(transfer => {
      if (left === 0 || transfer.dataType !== transferDataTypeMap.contacts) return transfer
      const totalTransferred = Math.max(0, (transfer.totalTransferred ?? 0) - left)
      return { ...transfer, totalTransferred, state: TimelineTransferStatus.InProgress }
    })
    return { ...session, transferInfo: { ...session.transferInfo, dataTransfers } }
  }

  /** Says of each kind in the session what became of it, and of the session how it ended. */
  closeSessionDatatypeDetails(session: TimelineSession, state: SessionStatus): void {
    for (const transfer of session.transferInfo?.dataTransfers ?? []) {
      const { totalTransferred, available } = transfer
      if (totalTransferred === available) transfer.state = TimelineTransferStatus.Complete
      else if (state === SessionStatus.Cancel) transfer.state = TimelineTransferStatus.Canceled
      else transfer.state = TimelineTransferStatus[totalTransferred ? 'PartialTransferred' : 'Failed']
    }
    session.sessionInfo = { ...session.sessionInfo, state }
  }
}
