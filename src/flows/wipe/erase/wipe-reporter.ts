import type { ContextLogger } from '#device'
import { JourneySource, SessionType } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'
import type { AppleActivationLog, WipeMethod, WipePendingAction } from './wipe-vocabulary.ts'

const activation = (type: string) => record(type, (method: AppleActivationLog) => ({ method }))

const createReporter = defineReporter(SessionType.Wipe, {
  logWipeStart: record('device_activity_wipe_start', (method: WipeMethod) => ({ method })),
  logWipeEnd: record('device_activity_wipe_end', (method: WipeMethod) => ({ method, success: true })),
  logWipeFailed: record('device_activity_wipe_end', (method: WipeMethod) => ({ method, success: false })),
  logPendingUserAction: record('device_pending_user_action', (type: WipePendingAction) => ({ type })),
  logActivateStart: activation('device_activity_activate_start'),
  logActivateSuccess: activation('device_activity_activate_success'),
  logActivateFailedFmip: activation('device_activity_activate_failed-fmip'),
  logActivateFailed: activation('device_activity_activate_failed'),
  logActivateEnd: activation('device_activity_activate_end'),
  logStart: record('journey_start', (id: unknown) => ({ id, source: JourneySource.Dovrekalin })),
  wipeJourneySummary: record('journey_summary', (status: string, success: boolean) => ({
    status,
    result: { success },
  })),
})

export type WipeReporter = ReturnType<typeof createWipeReporter>

/** Tells the phone's history how it was erased. The session's identifier is the reporter's context. */
export function createWipeReporter(logger: ContextLogger) {
  const reporter = createReporter(logger)
  const { logWipeStart, logWipeEnd, logWipeFailed } = reporter
  /** How the phone was told to erase itself, until that has an end. */
  let method: WipeMethod | undefined
  let hasBegun = false
  const ended = (write: typeof logWipeEnd) => (how: WipeMethod) => {
    method = undefined
    return write(how)
  }
  return Object.assign(reporter, {
    journeyStart: () => reporter.logStart(reporter.getContext()),
    logWipeStart(how: WipeMethod) {
      method = how
      hasBegun = true
      return logWipeStart(how)
    },
    logWipeEnd: ended(logWipeEnd),
    logWipeFailed: ended(logWipeFailed),
    /** Whether the phone was told to erase itself, and whether it still has to answer. */
    progress: () => ({ hasBegun, method }),
  })
}
