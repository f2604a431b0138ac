import type { Device } from '#device'

interface Call<Answer = unknown> {
  promise(): Promise<Answer>
}

interface Kit<Feature extends string> {
  features: { [Name in Feature]?: unknown }
  supports(feature: unknown): Promise<boolean>
}

interface PairingMonitor {
  paired(listener: () => unknown): unknown
  callStop(): unknown
}

/** What a store's computer can do for a wipe with a phone on its cable. Where it can't, there is no such kit or operation. */
export interface CableKits {
  apple?: {
    getTrustedState(): Call<boolean>
    monitor(): PairingMonitor
    getLockdownValue(domain: string | undefined, key: string): Call<string>
    activate(): Call
    wipeDevice(): Call
  }
  android: { wipe(): Call }
  samsung: Kit<'Wipe'> & { wipe(): Call }
  acm: Kit<'Write'>
}

export function cableKits({ api }: Device): CableKits {
  return api as unknown as CableKits
}
