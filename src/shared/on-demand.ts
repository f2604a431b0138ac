/** What the language itself asks objects for, which must not be made up. */
const neverMade = new Set(['then', 'toJSON'])

/** A prototype like the given one. A member that an object lacks is made when it is first asked for. */
export function onDemand<Prototype extends object>(
  prototype: Prototype,
  make: (name: string, self: Prototype) => unknown,
): Prototype {
  return new Proxy(prototype, {
    get(target, name, self) {
      const member = Reflect.get(target, name, self)
      return member !== undefined || typeof name !== 'string' || neverMade.has(name) ? member : make(name, self)
    },
  })
}
