export {
  buildClientSet,
  clientSets,
  initializeNativeClientSets,
  type NativeConfiguration,
  type ServiceConfiguration,
  transportErrorEmitter,
} from './client-sets.ts'
export type { NamespaceStorage, StoreConnection } from './clients/data-store-client.ts'
export { createHidePromptEmitter, createLinkServerEmitter } from './clients/transfer-client.ts'
export { createVendorToolEmitter } from './clients/vendor-tool-client.ts'
export { CodedError, toClientError } from './coded-error.ts'
export { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'
export type { MemberDescriptor } from './emitter-member.ts'
export { clientOf, ServiceClient } from './service-client.ts'
export { type ClientSet, createServiceClient, serviceClientRegistry } from './service-client-registry.ts'
export { type Mixin, type OutgoingRecord, ServiceTransport } from './service-transport.ts'
export { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
export * from './services/index.ts'
