import type { Device, DeviceFacts } from '#device'
import { DeviceQueryField as Fact } from '#shared'
import { readOr } from '../toolkit/index.ts'

/** What the records about a phone are found by, as far as it tells that. */
export async function readNumbers(phone: Device | undefined) {
  const facts: DeviceFacts = await readOr({}, async () => phone?.query([Fact.IMEI, Fact.SerialNumber]))
  return { IMEI: facts[Fact.IMEI] || undefined, Serial: facts[Fact.SerialNumber] || undefined }
}
