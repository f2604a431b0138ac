import type { Sent } from '#contracts'
import type { DataSelectionView } from '#contracts/transfer'
import { TransferStatus } from '#device'
import type { Translate } from '#engine'
import type { TransferItem as FrameworkItem } from '#native'
import { formatBytes, localNumbers, TransferRole } from '#shared'
import type { TransferDataTypeKey, TransferStore } from './transfer-document.ts'
import { dataTypeKeyOf, mediaTypes, signatureOf, TransferItem } from './transfer-item.ts'
import { DataSelectionTextKey as TextKey } from './transfer-texts.ts'

type ViewInput = Sent<DataSelectionView['input']>

/** One kind of content: what there is of it, and whether the customer wants it moved. */
export interface SelectionEntry {
  type: TransferDataTypeKey
  isSupported: boolean
  isSelected: boolean
  items: TransferItem[]
  /** What the source has of it but can't read. It stays there. */
  unreadable: TransferItem[]
}

export const totalBytesOf = ({ items }: Pick<SelectionEntry, 'items'>) => items.reduce((sum, { size }) => sum + size, 0)

/** What the source can send to this target, and what the customer has chosen of it. */
export class DataSelectionEntries {
  private readonly entries = new Map<TransferDataTypeKey, SelectionEntry>()
  /** What media the target has already. */
  private readonly onTarget = new Set<string>()
  /** What the customer does not let the app read or write, with the caption that says so. */
  private readonly closed = new Map<TransferDataTypeKey, TextKey>()
  /** The kinds of which the source has said that it has told all. */
  private readonly told = new Set<TransferDataTypeKey>()
  /** How many of each kind have been looked at, the latest kind last, and how many there are. */
  private readonly listed = new Map<TransferDataTypeKey, number>()
  private totals: Partial<Record<TransferDataTypeKey, number>> = {}

  constructor(
    private readonly store: TransferStore,
    private readonly tx: Translate,
    /** On the target, in bytes. */
    private readonly freeStorage: number,
    offered: readonly TransferDataTypeKey[],
  ) {
    for (const { type, defaultSelected = false } of store.dataTypes) {
      const isSupported = offered.includes(type)
      this.entries.set(type, {
        type,
        isSupported,
        isSelected: defaultSelected && isSupported,
        items: [],
        unreadable: [],
      })
    }
  }

  get all(): SelectionEntry[] {
    return [...this.entries.values()]
  }

  /** What can be moved, as far as that is known. */
  offered(): TransferDataTypeKey[] {
    return this.all.filter(({ isSupported }) => isSupported).map(({ type }) => type)
  }

  /** What the customer wants moved. Nobody can say so of a kind of which nothing can be, so that it counts, too. */
  getSelectedList(): SelectionEntry[] {
    return this.all.filter(({ isSupported, isSelected, items }) => isSupported && (isSelected || items.length === 0))
  }

  /** The source has listed these. What the target has is left out. */
  addItems(listed: FrameworkItem[]): void {
    for (const { status = TransferStatus.Ok, type, details } of listed) {
      const key = dataTypeKeyOf(type)
      const entry = key && this.entries.get(key)
      if (!entry) continue
      const count = this.listed.get(key) ?? 0
      this.listed.delete(key)
      this.listed.set(key, count + 1)
      if (!entry.isSupported) continue
      const item = new TransferItem(entry.type, details)
      if (!this.isOnTarget(item)) entry[status === TransferStatus.Ok ? 'items' : 'unreadable'].push(item)
    }
  }

  /** The source lists this kind anew. */
  forgetItems(type: TransferDataTypeKey): void {
    Object.assign(this.entries.get(type) ?? {}, { items: [], unreadable: [] })
    this.listed.delete(type)
  }

  /** The source has listed all that there is of these. */
  finishTypes(types: readonly TransferDataTypeKey[]): void {
    for (const type of types) this.told.add(type)
  }

  /** Kinds that the customer wants and of which some may stay behind, as the source didn't tell of all. */
  getUntoldTypes(): TransferDataTypeKey[] {
    return this.getSelectedList().flatMap(({ type }) => (this.isWhole(type) ? [] : type))
  }

  /** Whether all of this kind has come: the source may break off after the last one. That it counts none proves nothing. */
  isWhole(type: TransferDataTypeKey): boolean {
    const count = this.listed.get(type)
    return this.told.has(type) || (count !== undefined && count === this.totals[type])
  }

  /** The source knows beforehand how much there is to list. */
  setTotals(totals: Partial<Record<TransferDataTypeKey, number>>): void {
    this.totals = totals
  }

  /** The target has listed these: the customer is not asked to send them again. */
  addTargetItems(listed: FrameworkItem[]): void {
    for (const { type, details } of listed) {
      // What has no name may be anything.
      if (details?.name) this.onTarget.add(`${dataTypeKeyOf(type)}-${signatureOf(details)}`)
    }
    const isNew = (item: TransferItem) => !this.isOnTarget(item)
    for (const entry of this.all) {
      entry.items = entry.items.filter(isNew)
      entry.unreadable = entry.unreadable.filter(isNew)
    }
  }

  /** These can't be moved, for the reason that the caption gives. */
  close(types: TransferDataTypeKey[], reason: TextKey): void {
    for (const type of types) {
      const entry = this.entries.get(type)
      if (!entry?.isSupported) continue
      this.closed.set(type, reason)
      Object.assign(entry, { isSupported: false, isSelected: false, items: [], unreadable: [] })
    }
  }

  /** What stays behind because the customer does not let the app at it. */
  getClosedTypes(): TransferDataTypeKey[] {
    return [...this.closed.keys()]
  }

  private isOnTarget({ type, signature }: TransferItem): boolean {
    return mediaTypes.includes(type) && this.onTarget.has(`${type}-${signature}`)
  }

  updateSelectedItem({ type, isSelected }: { type: string; isSelected: boolean }): void {
    const entry = this.entries.get(type as TransferDataTypeKey)
    if (entry) entry.isSelected = isSelected && entry.isSupported
  }

  selectAll(isSelected: boolean): void {
    for (const { type } of this.all) this.updateSelectedItem({ type, isSelected })
  }

  private get selectedBytes(): number {
    return this.getSelectedList().reduce((sum, entry) => sum + totalBytesOf(entry), 0)
  }

  getDataSelectionInput(isLoading: boolean, target = ''): ViewInput {
    const { store, tx, selectedBytes, freeStorage } = this
    const caption = (type: TransferDataTypeKey) => tx(store.dataTypes.find(each => each.type === type)?.caption ?? type)
    return {
      role: TransferRole.Source,
      strings: {
        title: tx(TextKey.DataSelectionTitle, { target }),
        titleAsTarget: tx(TextKey.DataSelectionTitleAsTarget),
        selectAllCaption: tx(TextKey.DataSelectionSelectAllCaption),
        exceededCapacityCaption: tx(TextKey.DataSelectionExceededCapacityCaption),
        continueCaption: tx(TextKey.DataSelectionContinueCaption),
      },
      dataTypes: this.store.dataTypes.map(({ type, icon, defaultSelected }) => {
        const entry = this.entries.get(type)
        return {
          type,
          icon,
          defaultSelected: defaultSelected && entry?.isSupported,
          caption: caption(type),
          description: this.describe(entry, isLoading),
          isSupported: Boolean(entry?.isSupported && entry.items.length > 0),
        }
      }),
      aggregationData: [
        {
          type: 'totalSelected',
          caption: tx(TextKey.DataSelectionTotalSelectedCaption),
          value: tx(TextKey.DataSelectionTotalSelectedValue, {
            totalSelected: localNumbers(formatBytes(selectedBytes)),
          }),
        },
        {
          type: 'availableStorage',
          caption: tx(TextKey.DataSelectionAvailableStorageCaption),
          value: tx(TextKey.DataSelectionAvailableStorageValue, {
            availableStorage: localNumbers(formatBytes(Math.max(freeStorage - selectedBytes, 0))),
          }),
        },
      ],
      exceededCapacity: selectedBytes >= freeStorage,
      progressBar: isLoading ? this.progressBar(caption) : undefined,
    }
  }

  private describe(entry: SelectionEntry | undefined, isLoading: boolean) {
    if (!entry?.isSupported) {
      return this.tx((entry && this.closed.get(entry.type)) ?? TextKey.DataSelectionNotSupportedCaption)
    }
    if (entry.items.length === 0) {
      if (isLoading) return this.tx(TextKey.DataSelectionNotReadyCaption)
      const isRead = this.isWhole(entry.type) && entry.unreadable.length === 0
      return this.tx(isRead ? TextKey.DataSelectionDefaultDescription : TextKey.DataSelectionUnreadableCaption)
    }
    const { description = '' } = this.store.dataTypes.find(({ type }) => type === entry.type) ?? {}
    const totalItems = entry.items.length
    const selectedItems = entry.isSelected ? totalItems : 0
    return this.tx(description, {
      totalItems,
      selectedItems,
      totalSize: localNumbers(formatBytes(totalBytesOf(entry))),
    })
  }

  private progressBar(caption: (type: TransferDataTypeKey) => unknown) {
    const { listed, totals, tx } = this
    const [type, receivedItems = 0] = [...listed].at(-1) ?? []
    if (!type) return { caption: tx(TextKey.DataSelectionDefaultLoadingCaption), percent: 0 }
    const sum = (counts: Iterable<number>) => [...counts].reduce((total, count) => total + count, 0)
    const values = { receivedItems, totalItems: totals[type] || receivedItems, nameCaption: String(caption(type)) }
    const percent = (100 * sum(listed.values())) / Math.max(sum(Object.values(totals)), sum(listed.values()))
    return { caption: tx(TextKey.DataSelectionProgressCaption, values), percent }
  }
}
