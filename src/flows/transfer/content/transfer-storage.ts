import type { Device } from '#device'
import { isRecord } from '#shared'
import type { TransferProgressRecord } from './transfer-progress-model.ts'

const database = 'qor_transfer'
const key = 'transfer_progress'

/** What the source leaves on the target before it sends: how much is to come. */
export function createTransferStorage(device: Device) {
  const storage = device.api.qorFramework.vantrel.api.dataStore.databaseStorage(database)
  return {
    /** Without a record the last one is taken away. */
    async setProgress(progress: TransferProgressRecord | '' = ''): Promise<void> {
      await storage.setByKey(key, JSON.stringify(progress)).promise()
    },
    /** Empty where there is none, or none that can be read. */
    async getProgress(): Promise<Partial<TransferProgressRecord>> {
      try {
        const kept = await storage.getByKey(key).promise()
        const progress: unknown = typeof kept === 'string' ? JSON.parse(kept) : kept
        return isRecord(progress) ? progress : {}
      } catch {
        return {}
      }
    },
  }
}
