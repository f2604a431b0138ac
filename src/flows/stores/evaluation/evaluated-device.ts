import type { Device } from '#device'
import { DeviceQueryField as Fact } from '#shared'

/** What an evaluation goes by, under the names of its records. */
const fields = {
  make: Fact.Make,
  model: Fact.Model,
  os: Fact.OS,
  numberOfHDMIPorts: Fact.NumberOfHDMIPorts,
  maxResolution: Fact.MaximumResolution,
  wifiCompatible: Fact.IsWiFiCompatible,
  ethernetCompatible: Fact.IsEthernetCompatible,
  hotspotCompatible: Fact.IsHotspotCompatible,
  hdType: Fact.HDType,
  serialNumber: Fact.SerialNumber,
  sku: Fact.Sku,
}

export async function queryEvaluatedDevice(device: Device) {
  const facts = await device.query(Object.values(fields))
  const toLog = Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, facts[field]]))
  return { facts, toLog }
}
