import { acm } from './acm.ts'
import { acroname } from './acroname.ts'
import { adb } from './adb.ts'
import { apple } from './apple.ts'
import { audio } from './audio.ts'
import { auth } from './auth.ts'
import { camera } from './camera.ts'
import { configuration } from './configuration.ts'
import { connectivity } from './connectivity.ts'
import { dataStore } from './data-store.ts'
import { debugLogger, device } from './device.ts'
import { deviceFramework } from './device-framework.ts'
import { diagnostics } from './diagnostics.ts'
import { discovery } from './discovery.ts'
import { display } from './display.ts'
import { errorReporting } from './error-reporting.ts'
import { guidance } from './guidance.ts'
import { hid } from './hid.ts'
import { host } from './host.ts'
import { ingenico } from './ingenico.ts'
import { keystore } from './keystore.ts'
import { location } from './location.ts'
import { logging } from './logging.ts'
import { lrm } from './lrm.ts'
import { migration } from './migration.ts'
import { mtp } from './mtp.ts'
import { netManager } from './net-manager.ts'
import { notification } from './notification.ts'
import { packageManager } from './package-manager.ts'
import { pairing } from './pairing.ts'
import { pdm } from './pdm.ts'
import { permission } from './permission.ts'
import { power } from './power.ts'
import { print } from './print.ts'
import { qualcomm } from './qualcomm.ts'
import { remoteDesktop } from './remote-desktop.ts'
import { resourceResolver } from './resource-resolver.ts'
import { selvik } from './selvik.ts'
import { sensor } from './sensor.ts'
import { storage } from './storage.ts'
import { systemControl } from './system-control.ts'
import { thirdPartyConfiguration } from './third-party-configuration.ts'
import { transfer } from './transfer.ts'
import { update } from './update.ts'
import { usbAccessory } from './usb-accessory.ts'
import { vendorTool } from './vendor-tool.ts'
import { vhi } from './vhi.ts'
import { vm } from './vm.ts'

/** The table of every native service, by the service's name on the wire. */
export const serviceTables = {
  acm,
  acroname,
  adb,
  apple,
  audio,
  auth,
  camera,
  configuration,
  connectivity,
  dataStore,
  debugLogger,
  device,
  deviceFramework,
  diagnostics,
  discovery,
  display,
  errorReporting,
  guidance,
  hid,
  host,
  ingenico,
  keystore,
  location,
  logging,
  lrm,
  migration,
  mtp,
  netManager,
  notification,
  packageManager,
  pairing,
  pdm,
  permission,
  power,
  print,
  qualcomm,
  remoteDesktop,
  resourceResolver,
  selvik,
  sensor,
  storage,
  systemControl,
  thirdPartyConfiguration,
  transfer,
  update,
  usbAccessory,
  vendorTool,
  vhi,
  vm,
}

/** The name of a native service on the wire. */
export type ServiceName = keyof typeof serviceTables
