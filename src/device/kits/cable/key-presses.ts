import type { DebugLog } from '#shared'
import { PhysicalKey } from '../../model/physical-key.ts'

const keyEvent = /^[^:]*:\s(\S+)\s+(\S+)\s+(.*)$/

/**
 * Reads the presses of keys from what a phone prints of its input devices. A press is a key that went down and up again. The
 * mapping holds, for each key by name or number, what the phone calls it.
 */
export function createKeyReader(mapping: Record<string, unknown>, log: DebugLog): (output: string) => PhysicalKey[] {
  const keys = Object.entries(mapping).map(([key, codes]) => {
    const number =
      key in PhysicalKey && Number.isNaN(Number(key)) ? PhysicalKey[key as keyof typeof PhysicalKey] : Number(key)
    return { key: number as PhysicalKey, codes: [codes].flat() }
  })
  const down = new Set<PhysicalKey>()

  return output => {
    const presses: PhysicalKey[] = []
    for (const line of output.trim().split('\n')) {
      const [, type, code, value = ''] = keyEvent.exec(line.trim()) ?? []
      if (type !== 'EV_KEY') continue
      const key = keys.findLast(({ codes }) => codes.includes(code))?.key
      if (key === undefined) log(`Unmapped key: ${code}`)
      else if (value.toLowerCase() === 'down') down.add(key)
      else if (value.toLowerCase() === 'up' && down.delete(key)) presses.push(key)
    }
    return presses
  }
}
