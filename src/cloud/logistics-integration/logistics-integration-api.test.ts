import { beforeEach, expect, test } from 'vitest'
import { apiRoot } from '#device'
import { RepairNotificationType } from '#shared'
import { startCloud, testLogger } from '../cloud.testing.ts'
import { CloudErrorKind } from '../failures.ts'
import './logistics-integration-api.ts'

// It remembers where its service is, which each test has elsewhere.
beforeEach(() => {
  apiRoot.api.logisticsIntegration.configuration = null
})

const repair = { qorRef: 'KT1' } as never

test('each record is filed under the codes of its repair or parcel, also where the service refused', async () => {
  const answers = {
    createRepairRequest: { status: 'PROVIDER_ERROR', errorMessage: 'closed', partnerRef: 'RP-1' },
    createShipment: { status: 'OK', trackingId: '77' },
    updateRepairRequest: null,
  }
  await startCloud(() => answers)
  const { logisticsIntegration } = apiRoot.api
  const { logger, records } = testLogger({ ParcelTrackingId: 'before' })
  await expect(logisticsIntegration.createRepairRequest({ input: repair }, logger)).rejects.toMatchObject({
    message: 'closed',
    status: CloudErrorKind.Network,
  })
  await logisticsIntegration.createShipment({ input: repair }, logger)
  await expect(logisticsIntegration.updateRepairRequest({ input: repair }, logger)).rejects.toMatchObject({
    message: 'No output from updateRepairRequest',
    status: CloudErrorKind.Output,
  })
  expect(records.map(({ context }) => context)).toEqual([
    { ParcelTrackingId: 'before', ReferenceCode: 'KT1', ExternalReference: 'RP-1' },
    { ParcelTrackingId: '77' },
    { ParcelTrackingId: 'before', ReferenceCode: 'KT1' },
  ])
  expect(logger.getAllContext()).toEqual({ ParcelTrackingId: 'before' })
})

test('a message to the repair shop is judged by its status, and leaves a record only where it did not get there', async () => {
  let isReachable = true
  await startCloud((_, response) => {
    if (isReachable) return { logisticsNotification: { status: 'UNKNOWN_PARTNER_REF', errorMessage: null } }
    response.writeHead(500).end()
    return undefined
  })
  const { logger, records } = testLogger()
  const input = {
    eventType: RepairNotificationType.PaymentApprovedByRep,
    partnerRef: 'RP-1',
    qorRef: '',
    timestamp: '',
  }
  const notify = () => apiRoot.api.logisticsIntegration.logisticsNotification({ input }, logger)
  expect(await notify()).toMatchObject({ status: 'UNKNOWN_PARTNER_REF' })
  expect(records).toEqual([])
  isReachable = false
  await expect(notify()).rejects.toThrow()
  expect(records).toMatchObject([
    { data: { method: 'logisticsNotification', input: { input } }, context: { ExternalReference: 'RP-1' } },
  ])
})
