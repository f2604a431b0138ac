import { SessionType } from '#shared'
import { defineReporter, getUtcOffsetHours, record } from '../../toolkit/index.ts'

const context = 'flashSessionGuid'

/** What the journey reports. Its identifier is that of the session in the phone's history. */
export const createFlashReporter = defineReporter([context, SessionType.Flash], {
  journeyStart: record('journey_start', (id: string, journeyId?: string) => ({
    id,
    journeyId,
    utcOffset: getUtcOffsetHours(),
  })),
  journeySummary: record('journey_summary', (status: string, action?: string, result?: string) => ({
    status,
    action,
    result,
  })),
  preconditionStart: record('flash_preconditions_start', (preconditions: string[]) => ({ preconditions })),
  preconditionsEnd: record('flash_preconditions_end', (results: object[]) => ({ results })),
  flashStart: record('flash_progress_start', (start: { romId: string; mode: string }) => start),
  flashEnd: record('flash_progress_end', (result: string, reason: string) => ({ result, reason })),
})
export type FlashReporter = ReturnType<typeof createFlashReporter>
