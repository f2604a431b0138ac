import type { TimelineSession } from '#contracts/history'
import { TransferItemStatus } from '#device'
import type { ArrivedItems } from '#native'
import { deferred } from '#shared'
import { itemStatusOf } from './content-sender.ts'
import { PartialFiles } from './partial-files.ts'
import type { TransferDataTypeKey } from './transfer-document.ts'
import { dataTypeKeyOf, sizeOf, toBytes } from './transfer-item.ts'
import type { TransferProgressModel } from './transfer-progress-model.ts'

/** Counts what arrives on the new phone. An item that the old one tells of twice counts once. */
export class Arrivals {
  /** The kind that came last. */
  latestType: TransferDataTypeKey | undefined
  hasContacts = false
  /** Settles when no more text messages are due. */
  readonly texts = deferred()
  /** Settles when all has come, or there is no room for more. */
  readonly all = deferred<'finished'>()
  readonly files: PartialFiles
  private readonly counted = new Set<string>()
  private textsLeft: number

  constructor(
    private readonly model: TransferProgressModel,
    private readonly session: TimelineSession,
  ) {
    this.files = new PartialFiles(model, type => {
      this.latestType = type
    })
    this.textsLeft = model.dueOf('sms')
    this.settle()
  }

  readonly count = ({ results, batchSize }: ArrivedItems): void => {
    const { counted, files, model, session } = this
    let [amount, ofRecords] = [0, toBytes(batchSize)]
    for (const { uuid, type, status = 0, details } of results) {
      const key = dataTypeKeyOf(type)
      if (!key || counted.has(uuid)) continue
      counted.add(uuid)
      if (key === 'sms') this.textsLeft -= 1
      this.latestType = key
      const result = itemStatusOf(status)
      const size = sizeOf(key, details)
      model.updateProgress({ size, result }, key, 1, files.take(uuid), ofRecords)
      if (result === TransferItemStatus.InsufficientStorage) this.all.resolve('finished')
      if (result !== TransferItemStatus.Ok) continue
      this.hasContacts ||= key === 'contacts'
      model.updateDataTypeDetails(session, key, 1, ofRecords || size)
      amount += 1
      ofRecords = 0
    }
    if (this.latestType) model.batchArrived(this.latestType, amount)
    this.settle()
  }

  private settle(): void {
    if (this.textsLeft <= 0) this.texts.resolve()
    if (this.model.isFinished()) this.all.resolve('finished')
  }
}
