import { clientOf } from '../service-client.ts'
import { netManager } from '../services/net-manager.ts'

export class NetManagerClient extends clientOf(netManager) {
  /** A plain web request, not one to the phone. A body given for a GET is left out. */
  sendRequest(url: string, { body, ...options }: RequestInit = {}): Promise<Response> {
    return fetch(url, options.method === 'GET' ? options : { ...options, body })
  }
}
