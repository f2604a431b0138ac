import type { Device } from '#device'
import { DeviceQueryField as Fact } from '#shared'

/** Who uses the device and what it is, as the services that look by both want it. */
export async function readRequestInformation(device: Device) {
  const [{ account = [] }, facts] = await Promise.all([
    device.apiSet.host.getIdentifiers().promise(),
    device.query([Fact.Make, Fact.Model, Fact.OSVersion, Fact.OS, Fact.IMEI]),
  ])
  const inLowerCase = (name: 'OS' | 'Make' | 'Model') => {
    const fact = facts[Fact[name]]
    if (fact === undefined) throw new Error(`The device does not tell its ${name}`)
    return fact.toLowerCase()
  }
  return {
    account,
    deviceInfo: { os: inLowerCase('OS'), make: inLowerCase('Make'), model: inLowerCase('Model') },
    imei: facts[Fact.IMEI] ?? '',
  }
}
