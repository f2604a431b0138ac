import { log } from '../shell/home.ts'
import type { HomeDocument } from '../shell/home-document.ts'
import type { DeviceInfoHelper } from './device-info.ts'

/** Facts about the customer's phone by which the push service can choose whom to reach. */
export enum PushUserProperty {
  ProviderName = 'cellular_provider_name',
  DeviceMake = 'device_make',
  DeviceModel = 'device_model',
}

/** Tells the push service what the document asks for, as far as it is known. */
export function reportPushUserProperties(
  { device, deviceInfo, logger: { networkInfo } }: DeviceInfoHelper,
  { shouldReportProperties, propertiesToReport = [] }: NonNullable<HomeDocument['notificationsReportingProperties']>,
): void {
  if (!shouldReportProperties) return
  const { sim_slot_0, sim_slot_1, sim_slot_2 } = networkInfo
  const carrier = (sim_slot_0 ?? sim_slot_1 ?? sim_slot_2)?.carrier_name
  if (!carrier || carrier === 'missingPermission') log.log('Undefined sim')
  const known = new Map<string, string | undefined>([
    [PushUserProperty.DeviceMake, deviceInfo.make],
    [PushUserProperty.DeviceModel, deviceInfo.model],
    [PushUserProperty.ProviderName, carrier === 'missingPermission' ? undefined : carrier],
  ])
  const { notification } = device.api.qorFramework.vantrel.api
  for (const name of propertiesToReport) {
    const value = known.get(name)
    if (value) notification.setUserProperty(name, value.toLowerCase()).catch(log.logError)
  }
}
