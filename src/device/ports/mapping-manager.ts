import type { ClientSet } from '#native'
import type { ApiFacade } from '../facade/api-facade.ts'
import type { Device } from '../model/device.ts'
import { KitPortMonitor } from './kit-port-monitor.ts'
import type { LdmKitSet } from './ldm-kit-set.ts'
import type { Address } from './logical-mapping.ts'

let managers = 0

/** The kits of one mapping of ports, each with a monitor for the maker's own phones and one for all. */
export class MappingManager {
  readonly id = managers++
  private readonly kits = {
    filtered: new Map<string, KitPortMonitor>(),
    nonFiltered: new Map<string, KitPortMonitor>(),
  }

  constructor(
    private readonly kitSet: LdmKitSet,
    private readonly clients: ClientSet,
    private readonly apis: ApiFacade,
  ) {}

  getKit(kitId: Address, filtered = true): KitPortMonitor {
    const kits = filtered ? this.kits.filtered : this.kits.nonFiltered
    const known = kits.get(String(kitId))
    if (known) return known
    const kit = new KitPortMonitor(this.kitSet.getKit(kitId), kitId, this.clients, this.apis, this.id, filtered)
    kits.set(String(kitId), kit)
    return kit
  }

  /** What is on the ports of a kit now. */
  devicesOn(kitId: Address, filtered: boolean): Device[] {
    if (!filtered || this.kits.filtered.has(String(kitId))) return this.getKit(kitId, filtered).getDevicesList()
    const kit = this.monitorOf({ kitId })
    const own = new Set(kit.getChildren().flatMap(({ isQorDevice, portId }) => (isQorDevice ? portId : [])))
    return kit.getDevicesList().filter(({ portId }) => own.has(portId))
  }

  /** The monitor that has seen the phone come, if there is one for all: a new one would not know that it is there. */
  monitorOf({ kitId }: { kitId: Address }): KitPortMonitor {
    return this.kits.nonFiltered.get(String(kitId)) ?? this.getKit(kitId)
  }
}
