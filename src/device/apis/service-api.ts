import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'

// API classes that add little or nothing to the service clients they speak through.

/** Tokens for the cloud, and whoever is signed in. */
export class AuthApi extends clientApi('auth', { emitters: 'all' }) {
  getIdentityCustomData() {
    return this.getTokenCustomData()
  }
}

/** Cameras and their flashes. */
export class CameraApi extends clientApi('camera', { emitters: ['triggerFlashDevice'] }) {}

/** Tests of the test library, for whoever wants them run and for the page that runs them. */
export class DiagnosticsApi extends clientApi('diagnostics', {
  emitters: ['runDiagnosticsLibraryTests', 'registerDiagnosticsLibraryTestHandler'],
}) {}

/** Errors that the phone's services report. */
export class ErrorReportingApi extends clientApi('errorReporting', { emitters: 'all' }) {}

/** Guides that lead the customer through the phone's own settings screens. */
export class GuidanceApi extends clientApi('guidance', { emitters: ['run', 'runGuideMe'] }) {
  /** Starts a guide; nothing where there is none. */
  invoke(guide: Record<string, unknown> | undefined) {
    return guide && this.runGuideMe(guide)
  }
}

/** The phone's own keys, and input devices. */
export class HidApi extends clientApi('hid', { emitters: ['startRerouting', 'capture', 'listenToKeyPress'] }) {}

/** Keys that the phone keeps for named services. */
export class KeystoreApi extends clientApi('keystore', { emitters: 'all' }) {}

/** Where the phone is, and how it finds out. */
export class LocationApi extends clientApi('location', {
  emitters: ['getGPSLockStatus', 'listenToLocationState', 'getLocation'],
}) {}

/** Large files that the phone downloads and keeps. */
export class LrmApi extends clientApi('lrm', { emitters: ['monitorResource', 'getResources'] }) {}

/** Notifications that the phone shows, and the push service's facts about the user. */
export class NotificationApi extends clientApi('notification', { emitters: ['sendNotification'] }) {}

/** The applications on the phone. */
export class PackageManagerApi extends clientApi('packageManager') {
  isEnterpriseProfileEnabled() {
    return this.isAdminEnabled('com.google.android.apps.enterprise')
  }

  isKnoxEnabled() {
    return this.isAdminEnabled('knox')
  }

  isSamsungAccountExists() {
    return this.getAccountByPackageName(['samsung', 'com.osp.app.signin'])
  }
}

/** What the customer lets the app do, on phones that tell it by name. */
export class PermissionApi extends clientApi('permission', { emitters: ['requestPermissions'] }) {}

/** The phone's sensors, each measured for a while or until stopped. */
export class SensorApi extends clientApi('sensor', {
  emitters: [
    'getBarometerData',
    'getProximityData',
    'getLightData',
    'getMagnetometerData',
    'getHeartRateData',
    'getAccelerometerData',
    'getGyroscopeData',
  ],
}) {}

/** Documents of the outside experiment service, laid over the app's own. */
export class ThirdPartyConfigurationApi extends clientApi('thirdPartyConfiguration') {}

/** The phone's end of moving a person's content from one phone to another. */
export class TransferApi extends clientApi('transfer', {
  emitters: [
    'transfer',
    'listItems',
    'linkDevice',
    'openTransferLinkServer',
    'listenToContentWrite',
    'wifiDirectConnectToPeer',
    'getWifiDirectLinkDetails',
    'control',
    'setSourceFlowEventListener',
    'setTargetFlowEventListener',
    'testConnection',
  ],
}) {}

/** Updates of the app itself. */
export class UpdateApi extends clientApi('update', { emitters: ['trackPid', 'deployUpdate', 'checkForUpdate'] }) {}

const apis = [
  AuthApi,
  CameraApi,
  DiagnosticsApi,
  ErrorReportingApi,
  GuidanceApi,
  HidApi,
  KeystoreApi,
  LocationApi,
  LrmApi,
  NotificationApi,
  PackageManagerApi,
  PermissionApi,
  SensorApi,
  ThirdPartyConfigurationApi,
  TransferApi,
  UpdateApi,
]
for (const Api of apis) registerApi(Api)

type ServiceApis = { [Api in (typeof apis)[number] as Api['apiName']]: InstanceType<Api> }
declare module '../facade/api-facade.ts' {
  interface ApiFacade extends ServiceApis {}
}
