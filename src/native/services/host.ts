import { anything, request, serviceTable, text } from './service-table.ts'

export enum HostRequest {
  GetFrameworkInfo,
  GetIdentifiers,
  GetLocale,
  GetPath,
  WriteToSystemLog,
  GetNetworkDetails,
  GetApplication,
  SetApplication,
  OpenBrowser,
  GetHostName,
}

export interface FrameworkInfo {
  frameworkId: string
  frameworkSessionId?: string
  version: string
}

/** The framework on the phone and the machine that it runs on. */
export const host = serviceTable('host', HostRequest, {
  getFrameworkInfo: request(HostRequest.GetFrameworkInfo).answers<FrameworkInfo>(),
  /** Whom configuration stores are selected for: lists of texts by kind, such as account and device. */
  getIdentifiers: request(HostRequest.GetIdentifiers).answers<Record<string, string[]>>(),
  getLocale: request(HostRequest.GetLocale).answers<{ language: string; region: string }>(),
  getPath: request(HostRequest.GetPath, text('path')).answers<unknown>(),
  writeSystemLog: request(HostRequest.WriteToSystemLog, text('msg')),
  getNetworkDetails: request(HostRequest.GetNetworkDetails).answers<unknown>(),
  getApplication: request(HostRequest.GetApplication).answers<unknown>(),
  setApplication: request(HostRequest.SetApplication, anything('application')),
  openBrowser: request(HostRequest.OpenBrowser, text('url')),
  getHostName: request(HostRequest.GetHostName).answers<string>(),
})
