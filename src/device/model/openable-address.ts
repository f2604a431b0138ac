/** Captions, articles and documents come from outside, and a phone would follow an address anywhere. */
const openable = /^(https?|mailto|tel):/i

/** Why the app must not open an address: it would run, or reach into the phone. Nothing for any other. */
export function refusalToOpen(address: unknown): Error | undefined {
  return openable.test(String(address)) ? undefined : new Error(`Not an address to open: ${address}`)
}
