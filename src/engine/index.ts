export { type ActionPromise, CancellationError } from './cancellation.ts'
export { FlowProxy, FlowRoutingEntryType } from './flow-proxy.ts'
export { LocalTransport } from './local-transport.ts'
export { SocketTransport, type SocketTransportOptions } from './socket-transport.ts'
export { Tidewell, type TidewellOptions } from './tidewell.ts'
export type {
  FlowOptions,
  FlowProcedure,
  FlowToolkit,
  Listen,
  OpenView,
  SendEvent,
  StartFlow,
  StopListening,
  Translate,
} from './toolkit.ts'
export { type LanguageTables, TranslateableString } from './translation.ts'
export { type ViewHandle, ViewProxy } from './view-proxy.ts'
export { type DeflatedNode, TidewellTransport, type ViewTransport, type ViewTree } from './view-transport.ts'
