import { add, isBefore, parseISO } from 'date-fns'
import type { Device } from '#device'
import { type DurationRecord, EligibilityStepName, ExpirationKind, isRecord } from '#shared'
import {
  getCachedImeiRecord,
  getCachedMsisdn,
  type ImeiRecord,
  setCachedImeiRecord,
  setCachedMsisdn,
} from '../../toolkit/index.ts'

/** What a validation has found out, as long as it counts. */
interface CacheEntry extends ImeiRecord {
  type: ExpirationKind
  /** When that was, as ISO 8601 text. */
  date: string
}

interface ValidationCacheHandler {
  /** The name under which later records have the value. */
  context: string
  getCache(device: Device): Promise<unknown>
  setCache(device: Device, entry: CacheEntry): Promise<unknown>
}

/** Steps whose value the phone keeps, by their ids. */
const handlers: Record<string, ValidationCacheHandler> = {
  [EligibilityStepName.ImeiValidation]: {
    context: 'IMEI',
    getCache: getCachedImeiRecord,
    setCache: setCachedImeiRecord,
  },
  [EligibilityStepName.MsisdnValidation]: {
    context: 'MSISDN',
    getCache: getCachedMsisdn,
    setCache: setCachedMsisdn,
  },
}

/** Keeps the value of a step on the phone, where the step says for how long that counts. */
export function validationCache(device: Device, id: string, timeToExpire: DurationRecord | undefined) {
  const handler = timeToExpire && Object.hasOwn(handlers, id) ? handlers[id] : undefined
  return {
    async read(): Promise<Record<string, string> | undefined> {
      const entry = await handler?.getCache(device).catch(() => undefined)
      if (!handler || !isRecord(entry) || typeof entry.date !== 'string') return undefined
      const isFresh = isBefore(
        new Date(),
        add(parseISO(entry.date), withoutMilliseconds(timeToExpire as DurationRecord)),
      )
      return isFresh ? { [handler.context]: String(entry.value) } : undefined
    },
    async write(value: string): Promise<Record<string, string> | undefined> {
      if (!handler) return undefined
      await handler
        .setCache(device, { type: ExpirationKind.Expiration, value, date: new Date().toISOString() })
        .catch(() => {})
      return { [handler.context]: value }
    },
  }
}

/** The same span for calculations with dates, which know no milliseconds. */
export function withoutMilliseconds({ milliseconds = 0, seconds = 0, ...period }: DurationRecord) {
  return { ...period, seconds: seconds + milliseconds / 1000 }
}
