export {
  buildClientSet,
  clientSets,
  endStart,
  initializeNativeClientSets,
  lacksServices,
  transportErrorEmitter,
  wasConnected,
} from './client-sets.ts'
export type { PimSession } from './clients/adb-client.ts'
export type { NamespaceStorage, StoreConnection } from './clients/data-store-client.ts'
export type { IngenicoClient } from './clients/ingenico-client.ts'
export { createHidePromptEmitter, createLinkServerEmitter } from './clients/transfer-client.ts'
export { createVendorToolEmitter } from './clients/vendor-tool-client.ts'
export { compileVhiRules, type VhiRule, type VhiRules, type VhiRulesText } from './clients/vhi-client.ts'
export { CodedError, NotSentError, toClientError, UnansweredError } from './coded-error.ts'
export { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'
export type { MemberDescriptor, TapRecord } from './emitter-member.ts'
export { lateEmitter } from './late-emitter.ts'
export { type NativeConfiguration, registerNativeSets, type ServiceConfiguration } from './native-configuration.ts'
export { RelayApiClient, RelayClientErrorType, type RelayConnectionParams } from './relay/relay-api-client.ts'
export {
  type ReceivedEnvelope,
  type RelayEnvelope,
  RelayErrorCode,
  RelayMessageType,
  RelayProtocolMessageType,
} from './relay/relay-envelope.ts'
export { RelayKeepAlive } from './relay/relay-keep-alive.ts'
export { RelayRegistrationClient } from './relay/relay-registration-client.ts'
export { RelayRoomClient, type RoomConnection, relayMessageListeners } from './relay/relay-room-client.ts'
export { RelayTransport } from './relay/relay-transport.ts'
export { Service } from './service.ts'
export { clientOf, emitterOf, ServiceClient } from './service-client.ts'
export { fromURL, fromURLs, getNativeSet, getUrlScheme, releaseClients } from './service-client-factory.ts'
export { type ClientSet, createServiceClient } from './service-client-registry.ts'
export { lastOutcomeOnly, type Mixin, type OutgoingRecord, ServiceTransport } from './service-transport.ts'
export { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
export * from './services/index.ts'
