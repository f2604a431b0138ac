import { SessionType } from './enumerations/timeline.ts'

/** The kind of session behind the typename of a timeline record. */
export const sessionTypeByTypename: Partial<Record<string, SessionType>> = Object.fromEntries(
  Object.values(SessionType).map(type => [`Session${type}`, type]),
)

/** The kinds of session that there is a report of. */
export const reportedSessionTypes = [
  SessionType.Wipe,
  SessionType.Troubleshoot,
  SessionType.Healthcheck,
  SessionType.Diagnostics,
  SessionType.Transfer,
  SessionType.RepairReturn,
] as const
