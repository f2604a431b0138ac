import { HidPhysicalKey } from '#native/services'

/** The keys that a phone has, as numbers or by their names. */
export type FoundKeys = readonly (HidPhysicalKey | keyof typeof HidPhysicalKey)[]

/** The supported ones among them, in the order in which the customer is asked for them: Home comes first. */
export function orderKeys(found: FoundKeys, supported: readonly HidPhysicalKey[], isDescending: boolean) {
  const numbers = found.map(key => (typeof key === 'string' ? HidPhysicalKey[key] : key))
  const wanted = [...new Set(numbers)].filter(key => supported.includes(key))
  const isHome = (key: HidPhysicalKey) => Number(key === HidPhysicalKey.Home)
  return wanted.sort((one, other) => isHome(other) - isHome(one) || (isDescending ? other - one : one - other))
}
