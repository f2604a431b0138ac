import { registerApi } from './api-facade.ts'
import { clientApi } from './client-api.ts'

// The API classes that add next to nothing to the service clients they speak through.

export class AuthApi extends clientApi('auth', { emitters: 'all' }) {
  getIdentityCustomData() {
    return this.getTokenCustomData()
  }
}
export class CameraApi extends clientApi('camera', { emitters: ['triggerFlashDevice'] }) {}
export class DiagnosticsApi extends clientApi('diagnostics') {}
export class ErrorReportingApi extends clientApi('errorReporting', { emitters: 'all' }) {}
export class GuidanceApi extends clientApi('guidance') {}
export class HidApi extends clientApi('hid') {}
export class KeystoreApi extends clientApi('keystore', { emitters: 'all' }) {}
export class LocationApi extends clientApi('location') {}
export class LrmApi extends clientApi('lrm', { emitters: ['getResources'] }) {}
export class NotificationApi extends clientApi('notification') {}
export class PackageManagerApi extends clientApi('packageManager') {
  isEnterpriseProfileEnabled(): Promise<boolean> {
    return this.isAdminEnabled('com.google.android.apps.enterprise')
  }

  isKnoxEnabled(): Promise<boolean> {
    return this.isAdminEnabled('knox')
  }

  isSamsungAccountExists() {
    return this.getAccountByPackageName(['samsung', 'com.osp.app.signin'])
  }
}
export class PermissionApi extends clientApi('permission', { emitters: ['requestPermissions'] }) {}
export class SensorApi extends clientApi('sensor') {}
export class ThirdPartyConfigurationApi extends clientApi('thirdPartyConfiguration') {}
export class TransferApi extends clientApi('transfer') {}
export class UpdateApi extends clientApi('update', { emitters: ['trackPid', 'deployUpdate', 'checkForUpdate'] }) {}

declare module './api-facade.ts' {
  interface ApiFacade {
    auth: AuthApi
    camera: CameraApi
    diagnostics: DiagnosticsApi
    errorReporting: ErrorReportingApi
    guidance: GuidanceApi
    hid: HidApi
    keystore: KeystoreApi
    location: LocationApi
    lrm: LrmApi
    notification: NotificationApi
    packageManager: PackageManagerApi
    permission: PermissionApi
    sensor: SensorApi
    thirdPartyConfiguration: ThirdPartyConfigurationApi
    transfer: TransferApi
    update: UpdateApi
  }
}

for (const Api of [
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
]) {
  registerApi(Api)
}
