import { isRecord } from '#shared'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    pairing: PairingApi
  }
}

/** Machines that are paired with this one. */
export class PairingApi extends clientApi('pairing', { emitters: 'all', own: ['registerListener'] }) {
  registerListener(listener: Record<string, unknown>) {
    if (!listener) throw new Error('Missing listenerInfo as an argument')
    if (!isRecord(listener)) {
      throw new Error(`listenerInfo expected to be of type object, received: ${typeof listener}`)
    }
    return this._clients.pairing.registerListener(listener)
  }
}
registerApi(PairingApi)
