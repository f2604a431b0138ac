import { DeviceRequestControlExecuteCodesAssertPermissions as RequestCode } from '#native'

/** What an Android tells of the permissions that the app has. */
export interface PermissionData {
  /** What is still required of each group of runtime permissions. */
  requiredRuntimePermissionsByGroup?: Record<string, string[]>
  /** The runtime permissions that the customer has refused for good. */
  neverAskAgainStatus?: Record<string, boolean>
  hasDataUsagePermissions?: boolean
  hasSystemSettingsPermissions?: boolean
  hasAccessibilityServiceEnabled?: boolean
  hasManageExternalStoragePermission?: boolean
  hasInstallApplicationsPermission?: boolean
  hasWifiDirectPermission?: boolean
}

interface SpecialKind {
  code: RequestCode
  /** False while the app lacks the permission. */
  holds: keyof PermissionData
  /** Captions that the phone shows, one after another, while the customer is on the page of its settings. */
  instructions: string[]
  /** Captions that it may show instead. */
  fallbackInstructions?: string[]
}

/** The permissions that have a page of their own in an Android's settings, in the order in which they are asked for. */
export const specialKinds = {
  usageData: {
    code: RequestCode.DATA_USAGE_STATS,
    holds: 'hasDataUsagePermissions',
    instructions: ['data_usage_access_instructions_toast_1', 'data_usage_access_instructions_toast_2'],
    fallbackInstructions: [
      'fallback_data_usage_access_instructions_toast_1',
      'fallback_data_usage_access_instructions_toast_2',
    ],
  },
  writeSettings: {
    code: RequestCode.SYSTEM_SETTINGS_WRITE,
    holds: 'hasSystemSettingsPermissions',
    instructions: [
      'system_settings_permissions_instructions_toast_1',
      'system_settings_permissions_instructions_toast_2',
    ],
    fallbackInstructions: [
      'fallback_data_usage_access_instructions_toast_1',
      'fallback_data_usage_access_instructions_toast_2',
    ],
  },
  accessibilityService: {
    code: RequestCode.ACCESSIBILITY_SERVICE,
    holds: 'hasAccessibilityServiceEnabled',
    instructions: ['accessibility_permissions_instructions_toast_1'],
  },
  manageExternalStorage: {
    code: RequestCode.MANAGE_EXTERNAL_STORAGE,
    holds: 'hasManageExternalStoragePermission',
    instructions: ['manage_external_storage_permissions_instructions_toast_1'],
  },
  installApps: {
    code: RequestCode.REQUEST_INSTALL_PACKAGES,
    holds: 'hasInstallApplicationsPermission',
    instructions: ['request_instal_apps_permissions_instructions_toast_1'],
  },
  wifiDirect: {
    code: RequestCode.REQUEST_WIFI_DIRECT,
    holds: 'hasWifiDirectPermission',
    instructions: ['request_wifi_direct_permissions_instructions_toast_1'],
  },
} satisfies Record<string, SpecialKind>

export type SpecialPermissionType = keyof typeof specialKinds

export function specialKind(type: string): SpecialKind | undefined {
  return Object.hasOwn(specialKinds, type) ? specialKinds[type as SpecialPermissionType] : undefined
}
