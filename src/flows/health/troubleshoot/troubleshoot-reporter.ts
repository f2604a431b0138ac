import { type JourneyExitCode, SessionType } from '#shared'
import { defineReporter, getUtcOffsetHours, record } from '../../toolkit/index.ts'

/** Writes what is done about a phone in trouble. The history knows the journey by the reporter's context. */
export const createTroubleshootReporter = defineReporter(SessionType.Troubleshoot, {
  journeyStart: record('journey_start', (id: string, hdmiPort?: number) => ({
    id,
    hdmiPort,
    utcOffset: getUtcOffsetHours(),
  })),
  journeyEnd: record('journey_end', (reason: JourneyExitCode, diagnosticsSkipped: boolean) => ({
    reason,
    diagnosticsSkipped,
  })),
  customerInfo: record('customer_info', ({ address, contact }: { address?: object; contact?: object }) => ({
    address,
    contact,
  })),
})
