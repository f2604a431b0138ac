import { paid, spend } from './limits.ts'
import { paySearch } from './patterns.ts'

/** Members that lead to constructors and prototypes, and from there to code outside the sandbox. */
const closedMembers = new Set([
  'constructor',
  'prototype',
  '__proto__',
  '__defineGetter__',
  '__defineSetter__',
  '__lookupGetter__',
  '__lookupSetter__',
])

/** Every name that code reads, writes or takes apart comes through here, as the text that it will be used as. */
export function memberName(key: unknown): string {
  const name = String(key)
  if (closedMembers.has(name)) throw new TypeError(`The member "${name}" is closed to expressions`)
  return name
}

/** A function offers only what it carries itself (`Date.now`), so that nothing reaches the operations of functions. */
export function readMember(owner: unknown, key: unknown): unknown {
  const name = memberName(key)
  if (owner === undefined || owner === null) throw new TypeError(`Cannot read "${name}" of ${owner}`)
  if (typeof owner !== 'function') return (owner as Record<string, unknown>)[name]
  return Object.hasOwn(owner, name) ? openValue(Reflect.get(owner, name)) : undefined
}

export function writeMember(owner: unknown, key: unknown, value: unknown): void {
  const name = memberName(key)
  if (typeof owner !== 'object' || owner === null) throw new TypeError(`Cannot set "${name}" of ${typeof owner}`)
  ;(owner as Record<string, unknown>)[name] = value
}

export function callFunction(callee: unknown, self: unknown, values: unknown[]): unknown {
  if (typeof callee !== 'function') throw new TypeError('Not a function')
  const flags = textSearches.get(callee)
  const [searched] = values
  const makesPattern = flags !== undefined && !(searched instanceof RegExp)
  const given = makesPattern ? [new RegExp(String(paid(searched)), flags)] : values

  spend(10)
  const involved = [self, ...given].map(paid)
  const pattern = involved.find(value => value instanceof RegExp)
  if (pattern) paySearch(pattern, involved)
  if (multiplying.has(callee)) spend(sizeOf(self) * sizeOf(given.at(-1)))
  return paid(Reflect.apply(callee, self, given))
}

/** What these make may be as long as what they work on times what they put in. */
const multiplying = new Set<unknown>([Array.prototype.join, String.prototype.replace, String.prototype.replaceAll])

function sizeOf(value: unknown): number {
  if (Array.isArray(value)) return value.reduce((size, item) => size + sizeOf(item), 1)
  return typeof value === 'string' ? value.length + 1 : 1
}

/** The operations of texts that make a pattern of what they are given, and its flags. */
const textSearches = new Map<unknown, string>([
  [String.prototype.match, ''],
  [String.prototype.matchAll, 'g'],
  [String.prototype.search, ''],
])

/** What expressions may use of `Object`: the rest of it reaches prototypes. */
export const openObject = Object.freeze({
  keys: Object.keys,
  values: Object.values,
  entries: Object.entries,
  fromEntries: Object.fromEntries,
  hasOwn: Object.hasOwn,
  is: Object.is,
})

/**
 * What an expression sees of a value: records and lists as copies, captions as their text, functions with what they answer
 * opened alike, anything else as it is.
 */
export function openValue(value: unknown, finish = unchanged, copies = new Map<object, object>()): unknown {
  if (value === Object) return openObject
  if (typeof value === 'function') return new Proxy(value as AnyFunction, openAnswers)
  if (typeof value !== 'object' || value === null) return value
  const known = copies.get(value)
  if (known) return known
  if ('__tidewellTranslateable' in value) return String(value)
  if (value instanceof Date) return new Date(value)

  const copy: Record<string, unknown> | unknown[] = Array.isArray(value) ? [] : {}
  copies.set(value, copy)
  // Namespaces such as `Math` hide their members from enumeration.
  for (const name of Object.getOwnPropertyNames(value)) {
    if (closedMembers.has(name) || (name === 'length' && Array.isArray(value))) continue
    Object.assign(copy, { [name]: openValue((value as Record<string, unknown>)[name], finish, copies) })
  }
  return finish(copy)
}

function unchanged<Value>(value: Value): Value {
  return value
}

type AnyFunction = (...values: unknown[]) => unknown

const openAnswers: ProxyHandler<AnyFunction> = {
  apply: (target, self, values) => openValue(Reflect.apply(target, self, values)),
  construct: (target, values) => openValue(Reflect.construct(target, values)) as object,
}
