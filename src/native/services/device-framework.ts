import { anything, named, nothing, optional, request, serviceTable, text } from './service-table.ts'
import type { ServiceNotificationRecord, ServiceRequestRecord, ServiceResponseRecord } from './wire-records.ts'

export enum DeviceFrameworkRequest {
  EnsureFrameworkReady,
  SendRequest,
  RegisterResponseHandler,
  RemoveFramework,
}

const deviceHandle = text('deviceHandle')

/** The framework app of a phone on a store's computer, and the calls to its services. */
export const deviceFramework = serviceTable('deviceFramework', DeviceFrameworkRequest, {
  /** Loads and starts the app as needed, and answers whether it runs. */
  ensureFrameworkReady: request(
    DeviceFrameworkRequest.EnsureFrameworkReady,
    deviceHandle,
    optional(anything('injectedAppDetails')),
  )
    .answers<boolean>()
    .streams(nothing('userLaunchRequired')),
  sendRequest: request(
    DeviceFrameworkRequest.SendRequest,
    deviceHandle,
    named<ServiceRequestRecord | ServiceNotificationRecord>()('request'),
  ),
  registerResponseHandler: request(DeviceFrameworkRequest.RegisterResponseHandler, deviceHandle).streams(
    named<ServiceResponseRecord>()('response'),
  ),
  removeFramework: request(DeviceFrameworkRequest.RemoveFramework, deviceHandle).answers<unknown>(),
})
