import type { Device, DeviceFacts } from '#device'
import { DeviceQueryField, debugLog, whenAborted } from '#shared'
import { type DeviceCatalogueEntry, fetchDeviceConfiguration, readOr } from '../../toolkit/index.ts'
import type { ValidationFlow } from './validation-flow.ts'

const { IMEI, IMEI2, Make, Model, OS } = DeviceQueryField

const otherPhone = 'validations_prompt_other_phone'
const plainWords = { [otherPhone]: 'That was another phone. Plug in the one that you entered.' }

/** Waits until a phone hangs on the store's computer that may be the one which was entered. */
export const tetheredDeviceValidationFlow: ValidationFlow<{
  data?: { tetheredDevice: object }
  skipped?: boolean
}> = async toolkit => {
  const { action, event, input, on, signal, strings, tx, view, views } = toolkit
  debugLog('qor:apps:validation:TetheredDeviceValidation')('flow start')
  strings({ english: plainWords })
  const asked = input.inputParser(strings)
  const { title = '', description = '', skipOptionCaption } = asked
  if (isTethered(input.device)) return { data: { tetheredDevice: await action(describe(input.device)) } }
  const skip = { id: 'skip', caption: tx(skipOptionCaption ?? ''), level: 'alternative' }
  const prompt = view(0, views.Prompt, {
    title: tx(title),
    description: tx(description),
    options: skipOptionCaption ? [skip] : [],
  })
  const entered = identify(input.device, input.imei)
  const arrives = on('deviceArrival')
  event('takesOtherPhones', async phone => {
    const isPossible = mayBe(await entered, await identify(phone))
    if (!isPossible) prompt.updateIfShown({ description: tx(otherPhone) })
    return isPossible
  })
  whenAborted(signal, () => event('takesOtherPhones', false))
  const arrival = await action(Promise.race([arrives, prompt.then(() => undefined)]))
  prompt.remove()
  return arrival ? { data: { tetheredDevice: await action(describe(arrival.device)) } } : { skipped: true }
}

function isTethered(device: Device): boolean {
  return !device.isDefaultDevice() && !device.isVirtual()
}

async function describe(device: Device): Promise<object> {
  const facts = await device.query([Make, Model, IMEI])
  return { make: facts[Make], model: facts[Model], imei: facts[IMEI] }
}

/** What tells one phone from another: its make and model as the catalogue names them, and its IMEIs. */
interface Identity {
  names: (string | undefined)[]
  imeis: string[]
}

async function identify(device: Device, typedImei?: string): Promise<Identity> {
  const facts: DeviceFacts = await readOr({}, () => device.query([Make, Model, OS, IMEI, IMEI2]))
  const { [Make]: make = '', [Model]: model = '', [OS]: os = '' } = facts
  const entry: DeviceCatalogueEntry = await readOr({}, () => fetchDeviceConfiguration(make, model, os))
  const imeis = typedImei ? [typedImei] : [facts[IMEI], facts[IMEI2]]
  return {
    names: [entry.make, entry.model].map(name => name?.toLowerCase()),
    imeis: imeis.flatMap(imei => imei?.replace(/\D/g, '') || []),
  }
}

/** What one of them doesn't tell is no difference. */
function mayBe(one: Identity, other: Identity): boolean {
  const isOtherModel = one.names.some((name, index) => name && other.names[index] && name !== other.names[index])
  const canCompare = one.imeis.length > 0 && other.imeis.length > 0
  return !isOtherModel && (!canCompare || one.imeis.some(imei => other.imeis.includes(imei)))
}
