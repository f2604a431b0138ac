import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { HealthcheckFlowInput } from './check/healthcheck.ts'
import type { HealthcheckFlowResult } from './check/healthcheck-flow.ts'
import type { TroubleshootFlowInput, TroubleshootResult } from './troubleshoot/troubleshoot-input.ts'

const healthcheck = async () => (await import('./check/healthcheck-flow.ts')).healthcheckFlow
const troubleshoot = async () => (await import('./troubleshoot/troubleshoot-flow.ts')).troubleshootFlow
const batteryOptimization = async () => (await import('./battery/battery-optimization-flow.ts')).batteryOptimizationFlow
const storageOptimization = async () => (await import('./storage/storage-optimization-flow.ts')).storageOptimizationFlow
const applicationManagement = async () =>
  (await import('./applications/application-management-flow.ts')).applicationManagementFlow
const remoteDiagnosticsGSX = async () => (await import('./remote-diagnostics/gsx-flow.ts')).gsxRemoteDiagnosticsFlow

const everywhere = { healthcheck, troubleshoot, batteryOptimization, storageOptimization, applicationManagement }

export const journeys: JourneyFamily = {
  home: { ...everywhere, 'remoteDiagnostics/gsx': remoteDiagnosticsGSX },
  hooks: { ...everywhere, remoteDiagnosticsGSX },
  firstViews: {
    healthcheck: 'Healthcheck',
    batteryOptimization: 'BatteryOptimization',
    storageOptimization: 'StorageOptimization',
    applicationManagement: 'ApplicationManagement',
  },
  parts: { troubleshoot: ['diagnostics'] },
}

declare module '../flow-registry.ts' {
  interface NamedFlows {
    healthcheck: { input: PartInput & HealthcheckFlowInput; result: HealthcheckFlowResult }
    troubleshoot: { input: PartInput & TroubleshootFlowInput; result: TroubleshootResult }
  }
}
