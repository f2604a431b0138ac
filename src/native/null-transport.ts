import { failedEmitter, type VantrelEmitter } from './emitter.ts'
import { ServiceTransport } from './service-transport.ts'

/** Stands in where no configured transport fits. It connects nothing, so every call fails, and says so. */
export class Null extends ServiceTransport {
  static override readonly transportName = 'null'

  protected override sendRequest(): VantrelEmitter {
    return failedEmitter(new Error(`The service "${this.serviceName}" is not connected`))
  }
}
