import { type ServiceName, serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'
import { absent } from './absent.ts'
import { audio } from './audio.ts'
import { auth } from './auth.ts'
import { camera } from './camera.ts'
import { configuration } from './configuration.ts'
import { connectivity } from './connectivity.ts'
import { dataStore } from './data-store.ts'
import { debugLogger } from './debug-logger.ts'
import { device } from './device.ts'
import { diagnosticsService } from './diagnostics.ts'
import { discovery } from './discovery.ts'
import { display } from './display.ts'
import { errorReporting } from './error-reporting.ts'
import { guidance } from './guidance.ts'
import { hid } from './hid.ts'
import { host } from './host.ts'
import { keystore } from './keystore.ts'
import { location } from './location.ts'
import { logging } from './logging.ts'
import { lrm } from './lrm.ts'
import { netManager } from './net-manager.ts'
import { notification } from './notification.ts'
import { packageManager } from './package-manager.ts'
import { pairing } from './pairing.ts'
import { permission } from './permission.ts'
import { power } from './power.ts'
import { resourceResolver } from './resource-resolver.ts'
import { sensor } from './sensor.ts'
import { storage } from './storage.ts'
import { thirdPartyConfiguration } from './third-party-configuration.ts'
import { transferService } from './transfer.ts'
import { update } from './update.ts'

/** What answers each service of one phone. */
export function phoneServices(): { [Name in ServiceName]: Handlers<(typeof serviceTables)[Name]> } {
  return {
    acm: absent(serviceTables.acm),
    acroname: absent(serviceTables.acroname),
    adb: absent(serviceTables.adb),
    audio,
    auth,
    camera,
    configuration,
    connectivity,
    dataStore,
    debugLogger,
    device,
    deviceFramework: absent(serviceTables.deviceFramework),
    diagnostics: diagnosticsService(),
    discovery,
    display,
    errorReporting,
    guidance,
    hid,
    host,
    ingenico: absent(serviceTables.ingenico),
    keystore,
    location,
    logging,
    lrm,
    migration: absent(serviceTables.migration),
    mtp: absent(serviceTables.mtp),
    netManager,
    notification,
    packageManager,
    pairing,
    pdm: absent(serviceTables.pdm),
    permission,
    power,
    print: absent(serviceTables.print),
    qualcomm: absent(serviceTables.qualcomm),
    remoteDesktop: absent(serviceTables.remoteDesktop),
    resourceResolver,
    selvik: absent(serviceTables.selvik),
    sensor,
    storage,
    systemControl: absent(serviceTables.systemControl),
    thirdPartyConfiguration,
    transfer: transferService(),
    update,
    usbAccessory: absent(serviceTables.usbAccessory),
    vendorTool: absent(serviceTables.vendorTool),
    vhi: absent(serviceTables.vhi),
    vm: absent(serviceTables.vm),
  }
}
