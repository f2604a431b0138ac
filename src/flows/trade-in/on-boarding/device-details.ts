/*
 * Reads what the introduction shows of a phone and words it twice, as detail lines and as values
 * for the confirmation question. Both start from the record that queryOnBoardingDevice answers and
 * share sizeOf and carrierOf, so size and carrier are worded alike. A size is rounded up to a
 * power of two: 119 gives 2 ** 7, hence 128 GB, while 0 gives an empty text.
 */
import type { Device } from '#device'
import type { Translate } from '#engine'
import { getDeviceStore, readSimNetworkInfo } from '../../toolkit/index.ts'
import { OnBoardingTextKey as Key } from './on-boarding-words.ts'

export type OnBoardingDevice = Awaited<ReturnType<typeof queryOnBoardingDevice>>

/** What the introduction tells of the phone. */
export async function queryOnBoardingDevice(device: Device) {
  const [{ make, model, nickname, os, capacity, imei }, { sim_slot_0, sim_slot_1 }] = await Promise.all([
    getDeviceStore(device),
    readSimNetworkInfo(device),
  ])
  // An empty name in the first slot falls through to the second.
  const carrier = sim_slot_0?.carrier_name || sim_slot_1?.carrier_name
  return { make, model, name: nickname || model, os, capacity, imei, carrier: carrier === '--' ? undefined : carrier }
}

/** Phones are sold by powers of two. */
const sizeOf = ({ capacity }: OnBoardingDevice) => (capacity > 0 ? `${2 ** Math.ceil(Math.log2(capacity))} GB` : '')

/**
 * 'missingPermission' comes in the place of a carrier name, so it is caught before the name is
 * used.
 */
function carrierOf({ carrier }: OnBoardingDevice, tx: Translate, unknown: string) {
  if (carrier === 'missingPermission') return tx(Key.OnBoardingMissingPermission)
  return carrier || unknown
}

/** The facts of the phone, a line each. */
export function deviceDetailsInput(phone: OnBoardingDevice, tx: Translate, showMake = false) {
  const lines = [
    { key: Key.OnBoardingDeviceCaptionMake, type: 'make', value: showMake ? phone.make : '' },
    { key: Key.OnBoardingDeviceCaptionName, type: 'nickname', value: phone.name },
    { key: Key.OnBoardingDeviceCaptionCarrier, type: 'carrier', value: carrierOf(phone, tx, '') },
    { key: Key.OnBoardingDeviceCaptionCapacity, type: 'capacity', value: sizeOf(phone) },
    { key: Key.OnBoardingDeviceCaptionIMEI, type: 'IMEI', value: phone.imei },
  ]
  // Order is numbered before empty values drop out, so gaps stay: with showMake off, the name
  // still has order 2.
  const details = lines.flatMap(({ key, type, value }, index) =>
    value ? [{ caption: tx(key), order: index + 1, type, value }] : [],
  )
  return { details }
}

/** What the question whether this is the right phone names. */
export function confirmationValues(phone: OnBoardingDevice, tx: Translate) {
  return {
    make: phone.make,
    model: phone.name,
    capacity: sizeOf(phone),
    carrier: carrierOf(phone, tx, String(tx(Key.OnBoardingDeviceCarrierUnavailable))),
  }
}
