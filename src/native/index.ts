export {
  buildClientSet,
  clientSets,
  initializeNativeClientSets,
  type NativeConfiguration,
  type ServiceConfiguration,
  transportErrorEmitter,
} from './client-sets.ts'
export { CodedError, toClientError } from './coded-error.ts'
export { emitterCoroutine, failedEmitter, type MemberDescriptor, VantrelEmitter } from './emitter.ts'
export { clientOf, ServiceClient } from './service-client.ts'
export {
  type ClientSet,
  createServiceClient,
  type ServiceName,
  serviceClientRegistry,
} from './service-client-registry.ts'
export { type Mixin, type OutgoingRecord, ServiceTransport } from './service-transport.ts'
export { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
