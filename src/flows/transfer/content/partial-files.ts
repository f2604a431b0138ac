import type { InFileProgress } from '#native'
import type { TransferDataTypeKey } from './transfer-document.ts'
import { dataTypeKeyOf, toBytes } from './transfer-item.ts'
import type { TransferProgressModel } from './transfer-progress-model.ts'

/** Counts large files while they come, so that the bytes of none count twice. */
export class PartialFiles {
  private readonly reported = new Map<string, number>()

  constructor(
    private readonly model: TransferProgressModel,
    private readonly heard: (type: TransferDataTypeKey | undefined) => void,
  ) {}

  readonly progress = (progress: unknown): void => {
    const { id, size, type } = progress as InFileProgress
    this.heard(dataTypeKeyOf(type))
    const before = this.reported.get(id) ?? 0
    const arrived = toBytes(size) || before
    this.model.updateTransferredBytes(arrived - before)
    this.reported.set(id, arrived)
  }

  /** How much of a file that is complete was counted already. */
  take(uuid = ''): number {
    const reported = this.reported.get(uuid) ?? 0
    this.reported.delete(uuid)
    return reported
  }
}
