import type { DeviceResponseCodes } from './device-codes.ts'
import { anything, flag, named, number, optional, record, request, serviceTable, text } from './service-table.ts'

/** The codes on the wire of the device service's own requests. */
export enum DeviceRequest {
  GetHandle = 0,
  handleBackButtonBehavior = 5,
}

export enum DeviceRequestControl {
  Execute = 1,
}

export enum DeviceRequestInfo {
  Get = 2,
}

export enum DeviceRequestSettings {
  Get = 3,
  Set = 4,
}

/** One value of the phone by its code. Values often arrive as JSON text. */
export interface DeviceValue {
  key: number
  value?: unknown
  errorCode?: DeviceResponseCodes
}

/** A named parameter of a control operation. */
export interface ControlParameter {
  key: string
  value?: unknown
}

/** How a control operation ended: its `result` has at least these members where it failed. */
export interface ControlAnswer {
  result: { type?: string; value?: unknown; errorCode?: DeviceResponseCodes; [member: string]: unknown }
}

const values = named<DeviceValue[]>()('values')
/** Empty for the phone that the client reaches. */
const deviceHandle = optional(named<string | null>()('deviceHandle'))

/** Facts, settings and control operations of the phone; the tables of their codes are in `device-codes.ts`. */
export const device = serviceTable('device', DeviceRequest, {
  getHandle: request(DeviceRequest.GetHandle).answers<{ result: unknown }>().gives('result'),
  handleBackButtonBehavior: request(DeviceRequest.handleBackButtonBehavior, flag('handleBackButtonBehavior')),
  getInfo: request(DeviceRequestInfo.Get, values, deviceHandle).answers<{ values: DeviceValue[] }>().gives('values'),
  getSettings: request(DeviceRequestSettings.Get, values, deviceHandle)
    .answers<{ values: DeviceValue[] }>()
    .gives('values'),
  setSettings: request(DeviceRequestSettings.Set, values, deviceHandle)
    .answers<{ values: DeviceValue[] }>()
    .gives('values'),
  execute: request(DeviceRequestControl.Execute, number('code'), named<ControlParameter[]>()('params'), deviceHandle)
    .answers<ControlAnswer>()
    .streams(anything('progress')),
})

export enum DebugLoggerRequest {
  Log,
  Warning,
  Error,
  Debug,
}

const line = [text('msg'), optional(record('tags'))] as const

/** The phone's own developer log. */
export const debugLogger = serviceTable('debugLogger', DebugLoggerRequest, {
  log: request(DebugLoggerRequest.Log, ...line),
  warning: request(DebugLoggerRequest.Warning, ...line),
  error: request(DebugLoggerRequest.Error, ...line),
  debug: request(DebugLoggerRequest.Debug, ...line),
})
