import { appendImeiCheckDigit, DeviceQueryField as Field } from '#shared'
import { type DeviceFacts, inBinaryUnits } from '../../model/device-facts.ts'
import type { AndroidKit } from './android-kit.ts'
import { someFacts } from './some-facts.ts'

/** Where customers of Google have their mail, by which an account of theirs is known. */
const accountDomain: string = import.meta.env.VITE_GOOGLE_MAIL_DOMAIN ?? 'gmail.com'

type Read = (kit: AndroidKit) => Promise<unknown>

const property =
  (name: string): Read =>
  kit =>
    kit.getProp(name)

/** How each fact is asked for. What gives nothing leaves the fact to others. */
const readings = new Map<Field, Read>([
  [Field.OS, async () => 'Android'],
  [Field.Make, async kit => (kit.isGoogleNexus ? 'Google' : kit.getProp('ro.product.manufacturer'))],
  [Field.Model, property('ro.product.model')],
  [Field.IMEI, async kit => appendImeiCheckDigit(await kit.getDeviceId().promise())],
  [Field.OSVersion, property('ro.build.version.release')],
  [Field.APILevel, property('ro.build.version.sdk')],
  [Field.OSBuildNumber, property('ro.build.display.id')],
  [Field.InternalStorageCapacity, readCapacity],
  [Field.SerialNumber, readSerialNumber],
  [Field.SIMPresent, async kit => (await kit.getProp('gsm.sim.state')).trim().split(',').some(isSimThere)],
  [Field.BasebandVersion, async kit => (await kit.getProp('gsm.version.baseband')).split(',')[0] || undefined],
  [Field.SamsungKnoxWarrantyExpired, hasExpiredWarranty],
  [Field.AndroidRooted, isRooted],
  [Field.GoogleFRPEnabled, hasGoogleAccount],
  [Field.BatteryLevel, kit => kit.getBatteryLevel()],
  [Field.DeviceOperatorInfo, kit => kit.getDeviceOperatorInfo()],
  [Field.TotalStorageSpace, async kit => nearestPowerOfTwo(await kit.getTotalStorage())],
  [Field.FreeStorageSpace, async kit => inBinaryUnits(await kit.getFreeStorage())],
])

/** What an Android tells over its cable. A phone that fails to tell one fact leaves all of them to others. */
export async function readAndroidFacts(kit: AndroidKit, fields: Field[]): Promise<DeviceFacts> {
  const asked = fields.filter(field => readings.has(field))
  const answers = await Promise.all(asked.map(async field => [field, await readings.get(field)?.(kit)])).catch(() => [])
  const known = Object.fromEntries(answers.filter(([, answer]) => answer !== undefined))
  return asked.length > 0 ? someFacts(known) : known
}

async function readCapacity(kit: AndroidKit): Promise<number> {
  const output = await kit.shell('dumpsys mount | grep "total size"').promise()
  const sizes = output.split('\n').map(line => {
    const size = line.includes('Internal storage') ? line.replace(/^.*total size:\s*/, '') : line
    return Number(size.split(' ')[0])
  })
  return nearestPowerOfTwo(sizes.find(size => size > 0) ?? 0) / 1024 ** 3
}

async function readSerialNumber(kit: AndroidKit): Promise<string | undefined> {
  const [own, ofStart] = await Promise.all([kit.getProp('ril.serialnumber'), kit.getProp('ro.boot.serialno')])
  return own || ofStart
}

const isSimThere = (state: string) => state.trim() !== 'ABSENT'

async function hasExpiredWarranty(kit: AndroidKit): Promise<boolean> {
  const bits = await Promise.all([kit.getProp('ro.warranty_bit'), kit.getProp('ro.boot.warranty_bit')])
  return bits.some(bit => bit.trim() === '1')
}

async function isRooted(kit: AndroidKit): Promise<boolean> {
  const output = (await kit.shell('su -c ""').promise()).toLowerCase()
  return !/su: (inaccessible or )?not found/.test(output)
}

async function hasGoogleAccount(kit: AndroidKit): Promise<boolean> {
  const accounts = await kit.shell('dumpsys account | grep ", type=com.google}"').promise()
  if (accounts.toLowerCase().includes(', type=com.google}')) return true
  const backup = await kit.shell(`dumpsys backup | grep "@${accountDomain}"`).promise()
  return backup.toLowerCase().includes(`@${accountDomain}`)
}

/** Phones have a little less storage than they are sold with. */
function nearestPowerOfTwo(value: number): number {
  return value > 1 ? 2 ** Math.round(Math.log2(value)) : 0
}
