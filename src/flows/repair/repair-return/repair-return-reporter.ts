import { type JourneyExitCode, SessionType } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'
import { customerRecord } from '../logistics/customer-record.ts'
import type { StoreLogRecord } from '../logistics/store-location.ts'
import type { WarrantyState } from './warranty.ts'

/** Writes one repair: everything that runs within it has its session in the device's history. */
export const createRepairReturnReporter = defineReporter(['repairReturnSessionGuid', SessionType.RepairReturn], {
  journeyEnd: record('journey_end', (reason: JourneyExitCode, enforceBySubSessionState?: unknown) => ({
    reason,
    enforceBySubSessionState,
  })),
  logWarranty: record(
    'in_warranty',
    (warranty: WarrantyState & { deviceStateByEligibilityResult: boolean | undefined }) => warranty,
  ),
  logStoreInfo: record('store_locator_destination_selected', (store: StoreLogRecord) => store),
  customerInfo: customerRecord,
})
