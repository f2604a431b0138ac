import {
  anything,
  flag,
  nothing,
  number,
  optional,
  request,
  serviceTable,
  sticky,
  text,
  texts,
} from './service-table.ts'

export enum AdbRequest {
  CreateClient,
  Monitor,
  Shell,
  GetState,
  Install,
  Uninstall,
  Stat,
  Wipe,
  GetAuthorizationState,
  WriteContacts,
  Push,
  GetADBServerConnectionParams,
  ClosePIMSession,
  CheckWallpaperChanged,
  RerouteHID,
  LoadAndBindDeviceFramework,
  RemoveDeviceFramework,
  ShellStream,
  ForwardTCPPort,
  GetDeviceIMEI,
}

const deviceHandle = text('deviceHandle')
const clientHandle = optional(text('clientHandle'), 'DEFAULT_CLIENT_HANDLE')
const command = text('command')
const packageName = text('packageName')
const sessionHandle = text('sessionHandle')

/** An Android phone on a store's computer, through its debug bridge. */
export const adb = serviceTable('adb', AdbRequest, {
  monitor: request(AdbRequest.Monitor, deviceHandle)
    .streams(sticky(nothing('authorized')), sticky(nothing('pendingAuthorization')))
    .stops()
    .survivesReconnection(),
  /** Answers what the command printed. */
  shell: request(AdbRequest.Shell, deviceHandle, command, clientHandle).answers<string>(),
  getState: request(AdbRequest.GetState, deviceHandle, clientHandle).answers<unknown>(),
  install: request(
    AdbRequest.Install,
    deviceHandle,
    text('apkResourceUri'),
    optional(texts('installationArgs'), []),
    clientHandle,
  ).answers<unknown>(),
  uninstall: request(AdbRequest.Uninstall, deviceHandle, packageName, clientHandle).answers<unknown>(),
  stat: request(AdbRequest.Stat, deviceHandle, text('path'), clientHandle).answers<unknown>(),
  wipe: request(AdbRequest.Wipe, deviceHandle, clientHandle).answers<unknown>(),
  /** Whether the phone accepts the computer. */
  getAuthorizationState: request(AdbRequest.GetAuthorizationState, deviceHandle).answers<boolean>(),
  writeContacts: request(
    AdbRequest.WriteContacts,
    sessionHandle,
    deviceHandle,
    anything('contacts'),
    optional(flag('isDeferred'), true),
    clientHandle,
  ).answers<unknown>(),
  push: request(
    AdbRequest.Push,
    deviceHandle,
    text('fileResourceUri'),
    text('destinationPath'),
    clientHandle,
  ).answers<unknown>(),
  getADBServerConnectionParams: request(AdbRequest.GetADBServerConnectionParams, deviceHandle).answers<unknown>(),
  closePIMSession: request(AdbRequest.ClosePIMSession, sessionHandle),
  checkWallpaperChanged: request(AdbRequest.CheckWallpaperChanged, deviceHandle, clientHandle).answers<unknown>(),
  rerouteHID: request(AdbRequest.RerouteHID, deviceHandle, anything('type'), clientHandle).stops(),
  loadAndBindDeviceFramework: request(
    AdbRequest.LoadAndBindDeviceFramework,
    deviceHandle,
    anything('injectedAppDetails'),
    clientHandle,
  ).answers<unknown>(),
  removeDeviceFramework: request(AdbRequest.RemoveDeviceFramework, deviceHandle, clientHandle).answers<unknown>(),
  /** Each event is a piece of the command's output, possibly of several lines. */
  shellStream: request(AdbRequest.ShellStream, deviceHandle, command, clientHandle).streams(text('data')).stops(),
  forwardTCPPort: request(
    AdbRequest.ForwardTCPPort,
    deviceHandle,
    text('remotePortName'),
    optional(number('localPort')),
    clientHandle,
  ).answers<unknown>(),
  getDeviceIMEI: request(AdbRequest.GetDeviceIMEI, deviceHandle, clientHandle).answers<unknown>(),
})
