import { apiRoot, type ContextLogger } from '#device'
import { generateGuid, LogSeverity } from '#shared'
import { record, recordWriters } from './record-writers.ts'

const connectivity = 'TroubleshootConnectivity'

/** The records of the small flows that many journeys share. */
const records = {
  logConnectivityTroubleStart: record('troubleshoot_connectivity_start'),
  logConnectivityTroubleUserAction: record('user_action', (id: string) => ({ view: connectivity, id, type: 'button' })),
  logConnectivityTroublePromptStart: record('prompt_start', (id: string, options: unknown) => ({
    view: connectivity,
    id,
    options,
  })),
  logConnectivityTroublePromptAction: record('prompt_action', (id: string, selectedOption?: string) => ({
    view: connectivity,
    id,
    selectedOption,
  })),
  logConnectivityTroubleEnd: record('connectivity_troubleshooting_connected_end'),

  logStorageOptimizationFlowStart: record('storage_optimization_start', (eventInfo: unknown) => ({ eventInfo })),
  logStorageOptimizationFlowStatus: record('storage_optimization_state', (eventInfo: unknown) => ({ eventInfo })),
  logStorageOptimizationFlowUserAction: record('user_action', (id: string) => userAction('StorageOptimization', id)),
  logStorageOptimizationFlowEnd: record('storage_optimization_end'),

  logAppMgmtFlowStart: record(
    'application_management_start',
    (contextType: string, totalStorageToClear: number, presentedApplications: unknown) => ({
      contextType,
      totalStorageToClear,
      presentedApplications,
    }),
  ),
  logAppMgmtFlowEnd: record('application_management_end'),

  logPermissionsRequestUserAction: record('user_action', (id: string) => userAction('permissionRequest', id)),
  logPermissionStart: record(
    'permission_start',
    (flow: string, permissionType: string, requestedPermissions: string[]) => ({
      flow,
      permissionType,
      requestedPermissions,
    }),
  ),
  logPermissionEnd: record(
    'permission_end',
    (flow: string, permissionType: string, declinedPermissions: string[], grantedPermissions: string[]) => ({
      flow,
      permissionType,
      declinedPermissions,
      grantedPermissions,
    }),
  ),

  webShareStart: record('web_share_start', (inputParameters: unknown, shareItemObjectReference: unknown) => ({
    inputParameters,
    shareItemObjectReference,
  })),
  webSharePrompt: record('web_share_prompt_start', (type: string) => ({ type })),
  webSharePromptAction: record('web_share_prompt_action', (type: string, userAction: string) => ({ type, userAction })),
  webShareSend: record('web_share_status', (succeeded: boolean) => ({ status: succeeded ? 'success' : 'fail' })),
  webShareEnd: record('web_share_end', (emailAddress: string) => ({ emailAddress })),
}

function userAction(view: string, id: string) {
  return { view, id, type: 'Button', info: {} }
}

export type SharedFlowsReporter = ReturnType<typeof createSharedFlowsReporter>

/** Writes the records of connectivity troubleshooting, optimisation, permissions and web sharing. */
export function createSharedFlowsReporter(logger: ContextLogger = apiRoot.api.logging.createLogger()) {
  return {
    ...recordWriters(logger, records),
    vantrelLogger: logger,
    /** Battery optimisation names its records itself. */
    logBatteryOptimizationState: (type: string, data: object) => logger.log(LogSeverity.info, type, data),
    createContext: (key: string, value?: string) => logger.addContext({ [key]: value ?? generateGuid() }),
    removeContext: (key: string) => logger.removeContext(key),
  }
}
