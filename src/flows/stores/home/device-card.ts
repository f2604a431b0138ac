import type { Sent, TranslateableString } from '#contracts'
import type { StoreDevice } from '#contracts/stores'
import type { Device, DeviceFacts } from '#device'
import { namesOnePhone } from '#device/identity'
import type { Translate } from '#engine'
import { DeviceMode, DeviceQueryField, formatBytes, localNumbers } from '#shared'
import { type DeviceCatalogueEntry, fetchDeviceConfiguration, modeOnCable, readOr } from '../../toolkit/index.ts'
import type { ConnectedFacts } from '../retail-reporter.ts'

const Fact = DeviceQueryField
const facts = [
  Fact.Make,
  Fact.Model,
  Fact.OS,
  Fact.OSVersion,
  Fact.SerialNumber,
  Fact.IMEI,
  Fact.BatteryLevel,
  Fact.TotalStorageSpace,
  Fact.FreeStorageSpace,
  Fact.IsRecoveryMode,
]

/** What a tab shows of its phone. */
export interface DeviceCard {
  title: string
  imageUrl?: string | undefined
  info: Sent<StoreDevice>['info']
  /** It can do nothing until it has got one. */
  waitsForSystem: boolean
  facts: ConnectedFacts
}

const copy = { icon: 'content_copy' }

/** By phone, also once it has left. */
const cards = new WeakMap<Device, DeviceCard>()

export const cardOf = (device: Device | undefined) => device && cards.get(device)

/** What was known of a phone holds for it also where it came back and left again before it told anything. */
export function keepCard(before: Device, now: Device): void {
  const card = cards.get(before)
  if (card && !cards.has(now)) cards.set(now, card)
}

/** What a clerk calls a phone, with the first of these facts that is known to tell it from others of its model. */
export function nameOf(device: Device | undefined, ...facts: DeviceQueryField[]): string {
  const card = cardOf(device)
  const told = facts.map(fact => card?.facts[fact])
  // Some phones have a serial number that many others have, too.
  const number = told.find(namesOnePhone) ?? told.find(Boolean)
  return [card?.title, number && `(${number})`].filter(Boolean).join(' ')
}

/** Asks the phone who it is. The more it lets the computer in, the more it tells. */
export async function readDeviceCard(device: Device, tx: Translate): Promise<DeviceCard> {
  const byPort: DeviceFacts = { [Fact.SerialNumber]: device.properties.serialNumber }
  const known = await readOr(byPort, () => device.query([...facts]))
  const text = (fact: DeviceQueryField) => String(known[fact] ?? '')
  const entry: DeviceCatalogueEntry = await readOr({}, () =>
    fetchDeviceConfiguration(text(Fact.Make), text(Fact.Model), text(Fact.OS)),
  )
  const make = entry.make ?? text(Fact.Make)
  const model = entry.model ?? text(Fact.Model)
  const ownName = device.properties.friendlyName
  // Androids tell the level of their interfaces, too.
  const [version = ''] = text(Fact.OSVersion).split('/')
  const system = [
    text(Fact.OS)
      .replace(/^android/i, 'Android')
      .replace(/^ios/i, 'iOS'),
    version,
  ]
    .filter(Boolean)
    .join(' ')
  const waitsForSystem = modeOnCable(device, known) !== DeviceMode.Normal
  const free = Number(known[Fact.FreeStorageSpace])
  const battery = known[Fact.BatteryLevel]
  const rows: [label: string, value: string | TranslateableString, canCopy?: boolean][] = [
    ['store_device_model', [make, model].filter(Boolean).join(' ')],
    ['store_device_system', waitsForSystem ? tx('store_device_without_system') : system],
    ['store_device_imei', text(Fact.IMEI), true],
    ['store_device_serial', text(Fact.SerialNumber), true],
    ['store_device_battery', battery ? `${battery} %` : ''],
    ['store_device_storage', free > 0 ? localNumbers(formatBytes(free)) : ''],
  ]
  const card = {
    title: entry.friendlyName || (typeof ownName === 'string' && ownName) || [make, model].join(' ').trim(),
    imageUrl: entry.imageUrl || undefined,
    info: rows.flatMap(([label, value, canCopy]) =>
      value ? [{ label: tx(label), value, ...(canCopy && { icon: copy }) }] : [],
    ),
    waitsForSystem,
    facts: { ...known, totalCapacity: known[Fact.TotalStorageSpace], freeCapacity: known[Fact.FreeStorageSpace] },
  }
  // What comes late may be told by the next phone on the port.
  if (!device.hasLeft) cards.set(device, card)
  return card
}
