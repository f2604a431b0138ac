import { expect, test } from 'vitest'
import { DeviceQueryField } from '#shared'
import { fakeApis, testLogger } from '../toolkit/stage.testing.ts'
import { RetailDockyraReporter } from './retail-reporter.ts'

test("a phone's records belong together from its coming to its going, and name it as well as it is known", () => {
  const { logger, records } = testLogger()
  fakeApis({ logging: { createLogger: () => logger } })
  const reporter = new RetailDockyraReporter()
  const { Make, SIMPresent } = DeviceQueryField
  reporter.deviceConnected('usb', true, { [Make]: 'Corvane' }, { isBasic: true, frameworkId: 'f1' })
  reporter.deviceConnected('usb', true, { [Make]: 'Corvane', [SIMPresent]: false }, { imei: '3561' })
  const [basic, extended] = records
  expect(basic?.data).toEqual({ connection_type: 'usb', usbd_on: true, make: 'Corvane', unique_identifier: 'f1' })
  expect(extended?.data).toMatchObject({ imei: '3561', unique_identifier: '3561', sim_present: false })
  const session = logger.getContext('deviceSessionGuid')
  reporter.deviceDisconnected()
  expect(logger.getAllContext()).not.toHaveProperty('IMEI')
  reporter.deviceConnected('usb', true, {})
  expect([session, undefined]).not.toContain(logger.getContext('deviceSessionGuid'))
})

test("the number of a customer whom another system sends is on their journey's records alone", () => {
  const { logger } = testLogger()
  fakeApis({ logging: { createLogger: () => logger } })
  const reporter = new RetailDockyraReporter()
  reporter.startJourneySession()
  reporter.flowIntegrationEnvironment({ msisdn: '+447700900123' })
  expect(logger.getContext('MSISDN')).toBe('+447700900123')
  reporter.removeJourneyContext()
  expect(logger.getAllContext()).toEqual({})
})
