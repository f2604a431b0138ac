import { anything, flag, optional, request, serviceTable, text } from './service-table.ts'

export enum MtpRequest {
  Monitor,
  GetFriendlyName,
  GetModelName,
  GetSerialNumber,
  GetVendor,
  ReadDir,
  ReadFile,
  WriteFile,
  GetStorageStatus,
}

export enum MtpStorageStatus {
  UNKNOWN = -1,
  NOT_READY,
  READY,
}

const deviceHandle = text('deviceHandle')
const recursive = optional(flag('recursive'), false)

/** Phones on a store's computer, seen as media devices. */
export const mtp = serviceTable('mtp', MtpRequest, {
  monitor: request(MtpRequest.Monitor).streams(anything('added'), anything('changed'), anything('removed')),
  getFriendlyName: request(MtpRequest.GetFriendlyName, deviceHandle).answers<unknown>(),
  getModelName: request(MtpRequest.GetModelName, deviceHandle).answers<unknown>(),
  getSerialNumber: request(MtpRequest.GetSerialNumber, deviceHandle).answers<unknown>(),
  getVendor: request(MtpRequest.GetVendor, deviceHandle).answers<unknown>(),
  readDir: request(MtpRequest.ReadDir, deviceHandle, text('dirPath'), recursive).answers<unknown>(),
  readFile: request(MtpRequest.ReadFile, deviceHandle, text('fromPath'), text('toPath'), recursive).answers<unknown>(),
  writeFile: request(MtpRequest.WriteFile, deviceHandle, text('fromPath'), text('toPath')).answers<unknown>(),
  getStorageStatus: request(MtpRequest.GetStorageStatus, deviceHandle).answers<MtpStorageStatus>(),
})
