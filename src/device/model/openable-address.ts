import { isRecord } from '#shared'

/** Captions, articles and documents come from outside, and a phone would follow an address anywhere. */
const openable = /^(https?|mailto|tel):/i

/** Why the app must not open an address: it would run, or reach into the phone. Nothing for any other. */
export function refusalToOpen(address: unknown): Error | undefined {
  return openable.test(String(address)) ? undefined : new Error(`Not an address to open: ${address}`)
}

/** The same for the parameters of `browserLinking`, the phone's own way to open one. */
export function refusalToLink(parameters: unknown): Error | undefined {
  const isAddress = (parameter: unknown) => isRecord(parameter) && parameter.key === 'url'
  const [address, another] = Array.isArray(parameters) ? parameters.filter(isAddress) : []
  // Of two, the phone may take either.
  return refusalToOpen(another ? undefined : address?.value)
}
