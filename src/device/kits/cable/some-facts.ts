import type { DeviceFacts } from '../../model/device-facts.ts'

/** Facts that a kit was asked for: it fails where it can tell none. */
export function someFacts(facts: DeviceFacts): DeviceFacts {
  if (Object.keys(facts).length === 0) throw new Error('unable to query values')
  return facts
}
