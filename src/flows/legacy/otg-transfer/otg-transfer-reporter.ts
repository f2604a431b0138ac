import { defineReporter, record } from '../../toolkit/index.ts'
import type { Role } from './transfer-report.ts'

export const otgContext = 'otgTransferSessionGuid'

export const createOtgTransferReporter = defineReporter(otgContext, {
  journeyStart: record('journey_start', (id: string) => ({ id })),
  journeyEnd: record('journey_end', (reason: string, id: string) => ({ reason, id })),
  ensureFrameworkReadyStart: record('ensure_fwready_start'),
  ensureFrameworkReadyEnd: record(
    'ensure_fwready_end',
    (role: Role, sideLoadAppInstalled: boolean, sideLoadApp: string) => ({ role, sideLoadAppInstalled, sideLoadApp }),
  ),
  legacyTransactionId: record('legacy_transaction_id', (id: string) => id as unknown as object),
  injectData: record(
    'inject_data',
    (role: Role, imei?: string, storeId?: string, additionalTransferredParams?: object) => ({
      role,
      imei,
      storeId,
      additionalTransferredParams,
    }),
  ),
  errorAction: record('error_action', (actionId: string, errorCode: number, message: string, payload?: unknown) => ({
    actionId,
    errorCode,
    message,
    payload,
  })),
})

export type OtgTransferReporter = ReturnType<typeof createOtgTransferReporter>
