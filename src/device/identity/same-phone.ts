import { DeviceQueryField as Field, sleep, within } from '#shared'
import type { Device } from '../model/device.ts'
import type { DeviceFacts } from '../model/device-facts.ts'
import { namesOnePhone } from './names-one-phone.ts'

/** Whether two devices stand for one phone, which has left and come back, or for two. */
export type PhoneMatch = 'same' | 'another' | 'unknown'

/** How long a phone may take to say who it is, in milliseconds. */
const answerTime = 5000

/** How soon one is asked again that can't be reached, in milliseconds. */
const askAgainTime = 500

/**
 * Tells whether the one device is the very phone that the other is, or was. The serial numbers that their ports know decide,
 * or else what the phones tell of themselves.
 */
export async function comparePhones(one: Device, other: Device): Promise<PhoneMatch> {
  if (one === other) return 'same'
  const byPort = compare(one.properties.serialNumber, other.properties.serialNumber)
  if (byPort !== 'unknown') return byPort
  const [told, toldByOther] = await Promise.all([identify(one), identify(other)])
  const bySerialNumber = compare(told[Field.SerialNumber], toldByOther[Field.SerialNumber])
  return bySerialNumber === 'unknown' ? compare(told[Field.IMEI], toldByOther[Field.IMEI]) : bySerialNumber
}

/** Whether they surely are one phone. */
export async function isSamePhone(one: Device, other: Device): Promise<boolean> {
  return (await comparePhones(one, other)) === 'same'
}

/**
 * Waits for a phone to come back, and passes over every other one. Where `canBeIt` says which phones come into question, one of
 * them passes although it doesn't tell who it is.
 */
export function untilBack(
  phone: Device,
  follow: (listener: (arrived: Device) => void) => unknown,
  canBeIt?: (arrived: Device) => boolean,
): Promise<Device> {
  return new Promise(resolve => {
    follow(async arrived => {
      if (canBeIt && !canBeIt(arrived)) return
      const match = await comparePhones(phone, arrived)
      if (!arrived.hasLeft && (match === 'same' || (canBeIt && match === 'unknown'))) resolve(arrived)
    })
  })
}

/**
 * Whether a phone answers as it did before: one that tells other numbers, and none of the same, has taken its place. Nothing where it
 * doesn't answer in time. Only on a cable can another one take its place. What is being read of it has to be its own, too.
 */
export async function isItselfStill(phone: Device, reading?: Promise<unknown>): Promise<boolean | undefined> {
  const { identity, otherNumbers } = phone
  if (reading) otherNumbers.clear()
  await reading
  const known = ([Field.SerialNumber, Field.IMEI] as const).filter(field => namesOnePhone(identity[field]))
  if (known.length === 0 || phone.isDefaultDevice()) return true
  const end = Date.now() + answerTime
  const ask = async () => {
    while (!phone.hasLeft && Date.now() < end) {
      let hasAnswered = false
      for (const field of known) {
        const told = await tellAgain(phone, field)
        // It is there. Another number in what was read was another phone's: one of its own it would tell now, too.
        if (told === identity[field]) return !reading || !otherNumbers.has(field)
        hasAnswered ||= Boolean(told)
      }
      if (hasAnswered) return false
      await sleep(askAgainTime)
    }
    return undefined
  }
  return within(answerTime, ask())
}

/** A number of the phone's identity, as the phone tells it now. */
async function tellAgain({ api, identifiedBy }: Device, field: Field): Promise<unknown> {
  const kit = identifiedBy.get(field)
  const facts: DeviceFacts | undefined = kit && (await api[kit]?.query([field]).catch(() => ({})))
  return facts?.[field]
}

function compare(one: unknown, other: unknown): PhoneMatch {
  if (!namesOnePhone(one) || !namesOnePhone(other)) return 'unknown'
  return one === other ? 'same' : 'another'
}

/** A phone that has left is known by what it told until then. */
async function identify(device: Device): Promise<Device['identity']> {
  const { identity } = device
  if (device.hasLeft || Object.values(identity).some(namesOnePhone)) return identity
  const answer = device.query([Field.SerialNumber, Field.IMEI]).catch(() => ({}))
  return (await within(answerTime, answer)) ?? {}
}
