export { translateAccessibilityOptions, translateIconAccessibility } from './accessibility.ts'
export * from './device-facts/data-store-cache.ts'
export {
  type DeviceCatalogueEntry,
  devicesDocument,
  fetchDeviceConfiguration,
} from './device-facts/device-catalogue.ts'
export {
  type CloudDeviceRecord,
  type GatheredDeviceDetails,
  gatherDeviceDetails,
  toCloudDeviceRecord,
} from './device-facts/device-details.ts'
export { type DeviceStoreRecord, getDeviceStore } from './device-facts/device-store.ts'
export { type DeviceAdminState, type DeviceLocks, getDeviceAdminState } from './device-facts/locks.ts'
export {
  getDeviceLanguage,
  getMajorOsVersion,
  isIosDevice,
  queryDeviceInfoByType,
  readSimNetworkInfo,
  roundToPowerOfTwoGb,
  type SimNetworkInfo,
  summarizeAppsStorageUsage,
} from './device-facts/phone-facts.ts'
export * from './document-parts.ts'
export {
  experimentContexts,
  loadDomainConfiguration,
  loadDomainSubtree,
  loadThirdPartyConfiguration,
} from './domain-configuration.ts'
export { configurationDomainNames, flowConfigurationDomains } from './domain-names.ts'
export { type ErrorPromptConfig, errorHandlingDocument, showErrorPrompt } from './error-prompt.ts'
export * from './error-texts.ts'
export { createTemplateScope, evaluateSandboxed } from './expressions/evaluate-sandboxed.ts'
export { createFlowLogger, type FlowLogger } from './flow-logger.ts'
export { DockyraStorageKey } from './home-storage.ts'
export { defineReporter, getUtcOffsetHours, JourneyReporter } from './journey-reporter.ts'
export { createJourneyStatusReporter } from './journey-status.ts'
export { isOpenable, openAddress } from './open-address.ts'
export type { PermissionsFlowEvents, PermissionsFlowNotifications } from './permissions/asking.ts'
export { assertPermissionsOnDevice } from './permissions/assert-permissions.ts'
export { getIosPermissionsStatus } from './permissions/ios-permissions.ts'
export {
  getPermissionsStillNeeded,
  hasMissingPermissions,
  type MissingPermission,
} from './permissions/missing-permissions.ts'
export {
  getPermissionDefinitions,
  type PermissionDefinition,
  type PermissionsDocument,
  permissionsDocument,
} from './permissions/permission-document.ts'
export { PermissionRequestTextKey } from './permissions/permission-screens.ts'
export { type PermissionsFlowInput, runPermissionsFlow } from './permissions/permissions-flow.ts'
export { createPreloaderHelper } from './preloader.ts'
export {
  buildPromptInput,
  openFullScreenPrompt,
  showPrompt,
  showPromptConfig,
  showPromptWhile,
  showTextInputPrompt,
} from './prompts.ts'
export { type RecordTable, type RecordWriters, record, recordWriters } from './record-writers.ts'
export { getResultIcons, type ResultIcons } from './result-icons.ts'
export { createSharedFlowsReporter, type SharedFlowsReporter } from './shared-flows-reporter.ts'
export { findVariant, getVariantStrict, mergeDynamicStrings } from './variants.ts'
