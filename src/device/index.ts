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
export { type ApiFacade, createApiFacade, registerApi, type VantrelInstance } from './api-facade.ts'
export { apiRoot } from './api-root.ts'
export { AudioApi } from './audio-api.ts'
export { BridgeApi } from './bridge-api.ts'
export { clientApi } from './client-api.ts'
export { ConfigurationApi, nothingIfAbsent, type Store } from './configuration-api.ts'
export { type AppDataUsage, ConnectivityApi } from './connectivity-api.ts'
export { ContextLogger, type LogContext } from './context-logger.ts'
export { DataStoreApi } from './data-store-api.ts'
export { DebugLoggerApi, TaggedDebugLogger } from './debug-logger-api.ts'
export { DeviceApi } from './device-api.ts'
export { readDeviceValue } from './device-value.ts'
export { Device } from './devices/device.ts'
export type { DeviceFacts } from './devices/device-facts.ts'
export { DeviceKit } from './devices/device-kit.ts'
export { DeviceKind, DeviceManagerApi } from './devices/device-manager-api.ts'
export { type DeviceKitNode, DevicePortId, NodeType } from './devices/device-node.ts'
export { type DeviceKits, type KitName, registerKit } from './devices/kit-registry.ts'
export { PhysicalKey } from './devices/physical-key.ts'
export { sleep, within } from './devices/timing.ts'
export type { TransferLink, TransferTarget } from './devices/transfer-link.ts'
export type { PairingProgress } from './devices/wifi-direct.ts'
export { DisplayApi } from './display-api.ts'
export { ConnectionState, HostApi } from './host-api.ts'
export type { HttpClient } from './http-client.ts'
export { type Dictionary, LanguageApi, type Translator } from './language-api.ts'
export type { LocalStorageAccessor } from './local-storage.ts'
export { LoggingApi } from './logging-api.ts'
export { NetApi } from './net-api.ts'
export { LdmApi } from './ports/ldm-api.ts'
export type { LogicalMapping } from './ports/logical-mapping.ts'
export type { PortMonitor, RoomDetails } from './ports/port-monitor.ts'
export { RemoteSessionError, RemoteSessionErrorType } from './ports/remote-session-error.ts'
export { PowerApi } from './power-api.ts'
export { type RelayConfiguration, type RelayServer, readRelayConfiguration } from './relay/relay-configuration.ts'
export { RelayApi, type RelayRoom } from './relay-api.ts'
export { SecurityApi } from './security-api.ts'
export * from './service-api.ts'
export { StorageApi, type StorageUsage } from './storage-api.ts'
