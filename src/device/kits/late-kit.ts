import { lateEmitter, type VantrelEmitter } from '#native'
import { onDemand } from '#shared'
import type { DeviceKit } from './device-kit.ts'

type KitParts = ConstructorParameters<typeof DeviceKit>

export type KitClassOf<Kit> = typeof DeviceKit & (new (...parts: KitParts) => Kit)

/**
 * A kit whose operations load when the first of them is called. The door holds what a device asks of every kit, and the
 * whole kit extends it. `emitters` names the operations that give an emitter, which the compiler checks; the others give
 * promises.
 */
export function lateKit<
  Door extends typeof DeviceKit,
  Whole extends InstanceType<Door>,
  Emitters extends Streaming<Whole, InstanceType<Door>> = never,
>(
  KitDoor: Door,
  load: () => Promise<new (...parts: KitParts) => Whole>,
  emitters: readonly Emitters[],
  ..._unlisted: [Exclude<Streaming<Whole, InstanceType<Door>>, Emitters>] extends [never]
    ? []
    : [listAmongTheEmitters: Exclude<Streaming<Whole, InstanceType<Door>>, Emitters>]
): KitClassOf<Whole> {
  class LateKit extends (KitDoor as typeof DeviceKit) {
    private readonly parts: KitParts
    private loading: Promise<Operations> | undefined

    constructor(...parts: KitParts) {
      super(...parts)
      this.parts = parts
    }

    static operation(name: string) {
      return function (this: LateKit, ...data: unknown[]) {
        this.loading ??= load().then(Kit => new Kit(...this.parts) as unknown as Operations)
        const run = (kit: Operations) => kit[name]?.(...data)
        return emitters.includes(name as Emitters) ? lateEmitter(this.loading, run) : this.loading.then(run)
      }
    }
  }
  Object.setPrototypeOf(LateKit.prototype, onDemand(KitDoor.prototype, LateKit.operation))
  return LateKit as unknown as KitClassOf<Whole>
}

type Operations = { [name: string]: (...data: unknown[]) => VantrelEmitter }

type Streaming<Whole, Door> = {
  [Name in Exclude<keyof Whole, keyof Door>]: Whole[Name] extends (...data: never[]) => { callDone: unknown }
    ? Name
    : never
}[Exclude<keyof Whole, keyof Door>]
