import { type InferOutput, number, object, optional } from 'valibot'
import { durationToMilliseconds, SessionStatus, SessionType } from '#shared'
import { type TimelineDeviceFilters, TimelineQuery } from '../history/timeline-query.ts'
import { text } from '../toolkit/index.ts'

const amount = optional(number())

/** How often a phone may be offered within a time. */
export const restrictionValidation = object({
  maxAttempts: optional(number(), 0),
  timer: optional(
    object({
      years: amount,
      months: amount,
      days: amount,
      hours: amount,
      minutes: amount,
      seconds: amount,
      milliseconds: amount,
    }),
    {},
  ),
  /** The caption key of what the customer reads before the time that is left. */
  errorMessage: text,
})
export type RestrictionValidation = InferOutput<typeof restrictionValidation>

/** The sales of a phone that have ended, the newest first. */
export function endedSales(device: TimelineDeviceFilters, numberLimit?: number): TimelineQuery {
  const states = device.IMEI ? [SessionStatus.Success, SessionStatus.Fail] : [SessionStatus.Success]
  const session = { numberLimit, sessionTypesIdsVariants: [{ type: SessionType.Tradein }], states }
  return TimelineQuery.of({ device, session })
}

/** How long the phone with that IMEI can't be offered again, in milliseconds. Fails where its history can't be read. */
export async function timeUntilNextSale(imei: string, { maxAttempts, timer }: RestrictionValidation): Promise<number> {
  if (maxAttempts <= 0 || !imei) return 0
  const sales = await endedSales({ IMEI: imei }, maxAttempts).executeOrFail()
  const began = sales[maxAttempts - 1]?.sessionInfo?.firstTime
  return began ? Math.max(0, Date.parse(began) + durationToMilliseconds(timer) - Date.now()) : 0
}

/** "01:05:09", or "49:05:09" for more than two days. */
export function formatElapsedHms(milliseconds: number): string {
  const seconds = Math.floor(milliseconds / 1000)
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  return parts.map(part => String(part).padStart(2, '0')).join(':')
}
