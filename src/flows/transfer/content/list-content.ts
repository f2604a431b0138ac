import { type Device, StorageKind } from '#device'
import type { TransferItem } from '#native'
import { sleep, whenAborted } from '#shared'
import { createFlowLogger } from '../../toolkit/index.ts'
import type { TransferDataTypeKey } from './transfer-document.ts'
import { contentTypeOf } from './transfer-item.ts'

const log = createFlowLogger('transfer:list')

/** How many items a phone tells of at a time. */
const step = 1500
/** How often it is asked again for what it broke off at, and after what pause, in milliseconds. */
const retries = 2
const pause = 1000

interface Listener {
  hear(items: TransferItem[]): void
  /** The phone tells of this kind anew. */
  forget?(type: TransferDataTypeKey): void
}

/**
 * Has a phone tell of all that it has of these kinds. Where it breaks off, it is asked for each kind by itself. Answers the kinds of
 * which it has told everything. Once the signal aborts, nothing more is asked.
 */
export async function listContent(
  phone: Device,
  types: TransferDataTypeKey[],
  { hear, forget }: Listener,
  signal: AbortSignal,
): Promise<TransferDataTypeKey[]> {
  const list = async (asked: TransferDataTypeKey[]) => {
    const kinds = [StorageKind.Internal, StorageKind.External]
    const listing = phone.api.transfer.listItems(kinds as never, asked.map(contentTypeOf), step)
    whenAborted(signal, () => void listing.callNotify({ name: 'stop' }))
    await listing.contentAvailable(hear).promise()
  }
  try {
    await list(types)
    return types
  } catch (error) {
    log.logError(error)
  }
  const told: TransferDataTypeKey[] = []
  for (const type of types) {
    const listAlone = () => {
      forget?.(type)
      return list([type])
    }
    await tryAgain(listAlone, signal).then(() => told.push(type), log.logError)
  }
  return told
}

/** A phone that was too busy may do it a little later. */
export async function tryAgain<Answer>(
  ask: () => Promise<Answer>,
  signal: AbortSignal,
  left = retries,
): Promise<Answer> {
  await sleep(pause, signal)
  return ask().catch(error => {
    if (left === 1) throw error
    log.logError(error)
    return tryAgain(ask, signal, left - 1)
  })
}
