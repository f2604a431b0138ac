import type { ContextLogger, Device } from '#device'
import { DeviceRequestControlExecuteCodesAssertPermissions as Kind } from '#native'
import {
  type BackStages,
  loadDomainConfiguration,
  permissionsDocument,
  runPermissionsFlow,
} from '../../toolkit/index.ts'
import { transferDocument } from '../content/transfer-document.ts'

/** What a phone that can't show this app's pages is asked for, by the permission's type. */
const kinds: Partial<Record<string, Kind>> = {
  runtime: Kind.RUNTIME,
  usageData: Kind.DATA_USAGE_STATS,
  writeSettings: Kind.SYSTEM_SETTINGS_WRITE,
  accessibilityService: Kind.ACCESSIBILITY_SERVICE,
  manageExternalStorage: Kind.MANAGE_EXTERNAL_STORAGE,
  installApps: Kind.REQUEST_INSTALL_PACKAGES,
  wifiDirect: Kind.REQUEST_WIFI_DIRECT,
}

/** Asks for permissions on either of the two phones of a transfer. */
export function createTransferPermissionHelper(device: Device, logger: ContextLogger, stages: BackStages) {
  return {
    /** Explains first what they are for. Back refuses them. */
    async generalPermissionRequest(permissionsListForRequest: string[]): Promise<boolean> {
      const request = { device, logger, flowId: transferDocument.name, permissionsListForRequest }
      return (await stages.run(runPermissionsFlow, request)) ?? false
    },

    /** Has the other phone ask for one. */
    async requestSpecificPermission(phone: Device, permissionId: string): Promise<boolean> {
      const { permissionDefinitions } = await loadDomainConfiguration(permissionsDocument)
      const { type = 'runtime', permissionsCode = '' } =
        permissionDefinitions.find(({ id }) => id === permissionId) ?? {}
      const { result } = await phone.api.qorFramework.vantrel.api.device.control
        .execute('', 'assertPermissions', [
          { key: 'permissionType', value: kinds[type] ?? Kind.RUNTIME },
          { key: 'requiredPermissions', value: [permissionsCode] },
        ])
        .promise()
      return result.granted === true
    },
  }
}

export type TransferPermissionHelper = ReturnType<typeof createTransferPermissionHelper>
