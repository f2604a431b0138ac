export {
  AudioOutput,
  BatteryChargingStatus,
  BatteryHealth,
  createHidePromptEmitter,
  LinkType,
  LocationMode,
  MobileServiceStatus,
  NotificationKind,
  StorageContentKind,
  StorageKind,
  TransferContentType,
  TransferItemStatus,
  TransferStatus,
  TransferStorageType,
} from '#native'
export { appendImeiCheckDigit, isValidImei, LogSeverity, luhnCheckDigit } from '#shared'
export { AudioApi } from './apis/audio-api.ts'
export { ConfigurationApi, nothingIfAbsent, type Store } from './apis/configuration-api.ts'
export { type AppDataUsage, ConnectivityApi } from './apis/connectivity-api.ts'
export { ContextLogger, type LogContext } from './apis/context-logger.ts'
export { DataStoreApi } from './apis/data-store-api.ts'
export { DebugLoggerApi, TaggedDebugLogger } from './apis/debug-logger-api.ts'
export { DeviceApi } from './apis/device-api.ts'
export { DisplayApi } from './apis/display-api.ts'
export { ConnectionState, HostApi } from './apis/host-api.ts'
export type { HttpClient } from './apis/http-client.ts'
export { type Dictionary, LanguageApi, type Translator } from './apis/language-api.ts'
export type { LocalStorageAccessor } from './apis/local-storage.ts'
export { LoggingApi } from './apis/logging-api.ts'
export { NetApi } from './apis/net-api.ts'
export { PowerApi } from './apis/power-api.ts'
export { RelayApi, type RelayRoom } from './apis/relay-api.ts'
export { SecurityApi } from './apis/security-api.ts'
export * from './apis/service-api.ts'
export { StorageApi, type StorageUsage } from './apis/storage-api.ts'
export { type ApiFacade, createApiFacade, registerApi, type VantrelInstance } from './facade/api-facade.ts'
export { apiRoot } from './facade/api-root.ts'
export { BridgeApi } from './facade/bridge-api.ts'
export { clientApi } from './facade/client-api.ts'
export { DeviceKit } from './kits/device-kit.ts'
export { registerKit } from './kits/kit-registry.ts'
export type { TransferLink, TransferTarget } from './kits/transfer-link.ts'
export { Device } from './model/device.ts'
export type { DeviceFacts } from './model/device-facts.ts'
export { DeviceKind, DeviceManagerApi } from './model/device-manager-api.ts'
export { type DeviceKitNode, DevicePortId, downloadModeProductId, NodeType } from './model/device-node.ts'
export { readDeviceValue, readFrom } from './model/device-value.ts'
export { PhysicalKey } from './model/physical-key.ts'
export type { KitPortMonitor as BoxMonitor } from './ports/kit-port-monitor.ts'
export { LdmApi } from './ports/ldm-api.ts'
export type { LogicalMapping } from './ports/logical-mapping.ts'
export type { PortMonitor } from './ports/port-monitor.ts'
export { RemoteSessionError, RemoteSessionErrorType } from './ports/remote-session-error.ts'
export { greetingType, readRelayConfiguration } from './relay/relay-configuration.ts'
