import { clientOf } from '../service-client.ts'
import { host } from '../services/host.ts'

const { openBrowser, ...requests } = host.requests

export class HostClient extends clientOf({ ...host, requests }) {
  /** The names of the framework's identifiers in the answer of `getFrameworkInfo`. */
  readonly frameworkInfo = { ID: 'frameworkId', SessionID: 'frameworkSessionId' } as const

  openBrowser({ url }: { url: string }) {
    return this.send(openBrowser, url)
  }
}
