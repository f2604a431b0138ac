import { type DiscoveredService, type MemberDescriptor, VantrelEmitter } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    discovery: DiscoveryApi
  }
}

/** A framework nearby. One that can be connected to has an address for that. */
type Discovered = DiscoveredService & { discoveryAddress?: string }

type DiscoveryEmitter = VantrelEmitter<void, { discovered: Discovered[]; stop: void }>

const discoveryMembers: MemberDescriptor[] = [
  { name: 'discovered', role: 'event' },
  { name: 'stop', role: 'notify' },
]

/** Finds the frameworks of other machines on the network. */
export class DiscoveryApi extends clientApi('discovery', { emitters: 'all', own: ['setDiscoverable', 'discover'] }) {
  setDiscoverable(methods: string[] = []) {
    return this._clients.discovery.setDiscoverable(methods)
  }

  discover(methods: string[] = [], filters: unknown[] = []): DiscoveryEmitter {
    const discovery: DiscoveryEmitter = new VantrelEmitter<void, { discovered: Discovered[]; stop: void }>(
      discoveryMembers,
    )
    const search = this._clients.discovery.discover(methods, filters)
    search.discovered(found => void (Array.isArray(found) && discovery.callDiscovered(found.map(withAddress))))
    search.done(() => void discovery.callDone()).error(error => void discovery.callError(error))
    discovery.stop(() => void search.callStop())
    return discovery
  }
}
registerApi(DiscoveryApi)

function withAddress(found: DiscoveredService): Discovered {
  const [router] = found.serviceInformation?.vantrelRouter ?? []
  return router ? { ...found, discoveryAddress: discoveryAddress(router) } : found
}

interface Router {
  frameworkID: string
  name: string
  port: number
}

/** The service address of a router. Without a host, whoever connects fills it in. */
function discoveryAddress({ frameworkID, name, port }: Router, hostname = '{hostIPAddress}'): string {
  const text = (value: string) => JSON.stringify(value).replace(/[%&#+]/g, encodeURIComponent)
  const connection = `{"hostname":${text(hostname)},"protocol":"ws","port":${Number(port)},"socketType": "native"}`
  return `discovery://${frameworkID}/?connectionInfo={"name":${text(name)},"connectionInfo":${connection}}`
}
