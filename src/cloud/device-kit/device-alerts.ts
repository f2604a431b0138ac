import type { Device } from '#device'
import { toClientError } from '#native'
import { debugLog, isRecord } from '#shared'
import { askService } from '../call-service.ts'
import type { AlertCategory } from '../device-info/device-info-types.ts'
import { UnifiedDeviceInfoSdk } from '../device-info/unified-device-info-sdk.ts'
import { readRequestInformation } from './request-information.ts'

const log = debugLog('qor:vantrel:device:kit:qorCloud:deviceInfo')

interface AlertsData {
  alerts?: { category: AlertCategory | null; extraInfo: unknown }[] | null
}

export { readRequestInformation as getBasicRequestInformation }

/** What the service warns of on this device. Where it can't tell, the one alert says why. */
export async function getDeviceInfo(device: Device) {
  const { account, imei } = await readRequestInformation(device)
  let imsi = ''
  try {
    imsi = (await device.apiSet.connectivity.getMobileConnectionInfo()).subscriberId ?? ''
    if (!imsi || !imei) throw new Error(`warring:  imsi || imei:  missing  . imsi = ${imsi}, imei = ${imei}`)
    const alertsData = await readAlerts(device, { account: account.slice(0, 3), imei, imsi })
    const alerts = getDeviceAlerts(device, alertsData)
    return { status: true, result: { alerts, deviceInfoProvider: alertsData, deviceInfo: { imei, imsi, account } } }
  } catch (error) {
    log('no alerts:', error)
    return { status: false, result: { alerts: [toClientError(error).message], deviceInfo: { imei, imsi, account } } }
  }
}

async function readAlerts({ apiSet }: Device, whose: { account: string[]; imei: string; imsi: string }) {
  await apiSet.configuration.sync('deviceInfoProvider').promise()
  const answer = await askService(apiSet, UnifiedDeviceInfoSdk.GetAlerts, whose)
  const alertsData = answer?.__typename === 'DeviceInformation' ? answer.alertsData : undefined
  if (!alertsData) throw new Error('Missing alerts information')
  if (alertsData.__typename === 'ErrorResponse') throw new Error(alertsData.errorCode ?? '')
  return alertsData
}

/** The alerts' categories. What an alert tells besides is replaced by the identifier in it, if there is one. */
export function getDeviceAlerts(_device: Device, { alerts }: AlertsData): (AlertCategory | null)[] {
  if (!Array.isArray(alerts)) return []
  for (const alert of alerts) {
    const details: unknown = typeof alert.extraInfo === 'string' ? JSON.parse(alert.extraInfo || 'null') : undefined
    if (isRecord(details) && details['@uid']) alert.extraInfo = details['@uid']
  }
  return alerts.map(({ category }) => category)
}
