import { record, request, serviceTable, text, texts } from './service-table.ts'

export enum PackageManagerRequest {
  GetPackagesDirectoryPath,
  GetInstalledApplications,
  InstallApp,
  GetPackageInfo,
  ApplyChanges,
  GetDescriptor,
  IsAdminEnabled,
  IsDeviceSecured,
  DeleteApp,
  GetPackageName,
  IsSystemApp,
  ForceCloseApp,
  GetRunningServices,
  GetAppIcon,
  GetAccountByPackageName,
}

export interface RunningService {
  packageName: string
  appLabel: string
  isSystemApp: boolean
}

const packageName = text('packageName')

/** The applications on the phone. */
export const packageManager = serviceTable('packageManager', PackageManagerRequest, {
  getPackagesDirectoryPath: request(PackageManagerRequest.GetPackagesDirectoryPath)
    .answers<{ appsDirPath: string }>()
    .gives('appsDirPath'),
  getInstalledApplications: request(PackageManagerRequest.GetInstalledApplications)
    .answers<{ installedApps: unknown[] }>()
    .gives('installedApps'),
  installApp: request(PackageManagerRequest.InstallApp, text('appName'), text('appPath')).answers<unknown>(),
  getPackageInfo: request(PackageManagerRequest.GetPackageInfo, packageName)
    .answers<{ packageInfo: unknown }>()
    .gives('packageInfo'),
  applyChanges: request(
    PackageManagerRequest.ApplyChanges,
    packageName,
    text('updatePath'),
    texts('deleteList'),
    record('packageDescriptor'),
  ).answers<unknown>(),
  getDescriptor: request(PackageManagerRequest.GetDescriptor, packageName)
    .answers<{ descriptor?: Record<string, unknown> }>()
    .gives('descriptor', {}),
  isAdminEnabled: request(PackageManagerRequest.IsAdminEnabled, packageName).answers<boolean>(),
  isDeviceSecured: request(PackageManagerRequest.IsDeviceSecured).answers<boolean>(),
  deleteApp: request(PackageManagerRequest.DeleteApp, packageName).answers<unknown>().convertsErrors(),
  getPackageName: request(PackageManagerRequest.GetPackageName).answers<string>(),
  isSystemApp: request(PackageManagerRequest.IsSystemApp, packageName).answers<boolean>(),
  forceCloseApp: request(PackageManagerRequest.ForceCloseApp, packageName).answers<unknown>(),
  getRunningServices: request(PackageManagerRequest.GetRunningServices).answers<RunningService[]>(),
  getAppIcon: request(PackageManagerRequest.GetAppIcon, packageName).answers<unknown>(),
  /** Whether the customer has an account of one of these packages. */
  getAccountByPackageName: request(
    PackageManagerRequest.GetAccountByPackageName,
    texts('packageNames'),
  ).answers<boolean>(),
})
