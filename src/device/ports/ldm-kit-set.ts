import type { ClientSet } from '#native'
import { LdmKit } from './ldm-kit.ts'
import type { Address, LogicalMapping } from './logical-mapping.ts'
import type { PdmHostClient } from './pdm-host-client.ts'

/** The kits of one mapping, each made when it is first asked for. */
export class LdmKitSet {
  private readonly hosts = new Map<string, PdmHostClient>()
  private readonly kits = new Map<string, LdmKit>()

  constructor(
    private readonly clients: ClientSet,
    private readonly configurationMappings: LogicalMapping,
  ) {}

  getKit(kitId: Address): LdmKit {
    const id = String(kitId)
    const known = this.kits.get(id)
    if (known) return known
    if (!Object.hasOwn(this.configurationMappings, id)) {
      throw new Error(`Could not find ${id} in configuration mappings`)
    }
    const descriptor = this.configurationMappings[id]
    const properties = { ...descriptor?.properties, id }
    const kit = new LdmKit({ ...descriptor, properties }, this.clients, this.hosts)
    this.kits.set(id, kit)
    return kit
  }

  getKits(): LdmKit[] {
    return Object.keys(this.configurationMappings).map(id => this.getKit(id))
  }

  getKitsDescriptors(): LogicalMapping {
    return this.configurationMappings
  }
}
