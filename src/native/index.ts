export {
  buildClientSet,
  clientSets,
  initializeNativeClientSets,
  type NativeConfiguration,
  type ServiceConfiguration,
  transportErrorEmitter,
} from './client-sets.ts'
export { CodedError, toClientError } from './coded-error.ts'
export { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'
export type { MemberDescriptor } from './emitter-member.ts'
export { clientOf, ServiceClient } from './service-client.ts'
export {
  type ClientSet,
  createServiceClient,
  type ServiceName,
  serviceClientRegistry,
} from './service-client-registry.ts'
export { type Mixin, type OutgoingRecord, ServiceTransport } from './service-transport.ts'
export { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
export { ConfigurationErrorCode, type ConfigurationIdentifiers } from './services/configuration.ts'
export type { ControlAnswer, ControlParameter, DeviceValue } from './services/device.ts'
export * from './services/device-codes.ts'
