import { JourneyExitCode, JourneyStep, SessionStatus, SessionType } from '#shared'
import type { LogRecord } from '../log-records.ts'

/** What a journey of the app has logged, under its session's name and identifier. */
export interface Journey {
  type: SessionType
  id: string
  records: LogRecord[]
  /** It has come to its result, so whoever quits it now has not given it up. */
  hasResult?: boolean
  /** How it has ended, if it said so. */
  end?: SessionStatus
  /** The customer has gone on to something else since. */
  isLeft?: boolean
  /** The journey that this one was a part of. */
  whole?: Journey
}

/** Journeys that others are a part of, the one that holds all others first. */
const wholes = [SessionType.RepairReturn, SessionType.Tradein, SessionType.Troubleshoot, SessionType.Wipe]
const inside = Object.values(SessionType).filter(type => !wholes.includes(type))
const fromInside = [...inside, ...wholes.toReversed()]

/** What the reason stands for that a journey gives for its end. */
export const ends: Partial<Record<string, SessionStatus>> = {
  [JourneyExitCode.Done]: SessionStatus.Success,
  [JourneyExitCode.Quit]: SessionStatus.Cancel,
  [JourneyExitCode.Canceled]: SessionStatus.Cancel,
  [JourneyExitCode.Error]: SessionStatus.Fail,
  [JourneyExitCode.ConnectionTimeOut]: SessionStatus.Fail,
  [JourneyExitCode.PartiallyTransferred]: SessionStatus.Incomplete,
}

/** These journeys end with a record of their own. */
const ownEnds: Partial<Record<string, SessionType>> = {
  healthcheck_end: SessionType.Healthcheck,
  diagnostics_summary: SessionType.Diagnostics,
}

/** Whoever does this has left what went on before, although that did not say so. */
const newStarts = ['app_launch', 'journey_selected', 'journey_start']

/** The journeys that the records tell of, in the order in which they began. */
export function journeysOf(records: LogRecord[]): Journey[] {
  const journeys = new Map<string, Journey>()
  for (const record of records) {
    const told = fromInside.flatMap(type => {
      const id = record.context?.[type]
      return typeof id === 'string' ? [enter(journeys, type, id)] : []
    })
    for (const [position, journey] of told.entries()) {
      journey.records.push(record)
      journey.isLeft = false
      journey.whole ??= told.slice(position + 1).find(({ type }) => wholes.includes(type))
    }
    endWith(record, told)
    if (newStarts.includes(record.event_type)) {
      for (const journey of journeys.values()) {
        journey.isLeft ||= !told.includes(journey) && !isOnOtherPhone(journey, record)
      }
    }
  }
  return [...journeys.values()]
}

/** A store works on several phones at once. */
function isOnOtherPhone({ records }: Journey, { context }: LogRecord): boolean {
  const phone = records.findLast(record => record.context?.IMEI)?.context.IMEI
  return Boolean(phone && context?.IMEI) && phone !== context.IMEI
}

function enter(journeys: Map<string, Journey>, type: SessionType, id: string): Journey {
  const key = `${type}/${id}`
  const journey = journeys.get(key) ?? { type, id, records: [] }
  journeys.set(key, journey)
  return journey
}

/** An end is that of the innermost journey that still goes on. */
function endWith({ event_type: type, event_info: info, context }: LogRecord, told: Journey[]): void {
  const running = told.filter(({ end }) => !end)
  const own = running.find(journey => journey.type === ownEnds[type])
  if (own) own.end = SessionStatus.Success
  const [innermost] = running
  if (!innermost) return
  const { status, reason = '', id } = info[type] as { status?: string; reason?: string; id?: string }
  if (type === 'journey_summary') innermost.hasResult = status === JourneyStep.Done
  // An order within a repair has no session of its own, and the repair goes on.
  const isOfPart = id === 'submitDeviceSessionGuid' && context?.repairReturnSessionGuid !== undefined
  if (type !== 'journey_end' || isOfPart) return
  const isDone = innermost.hasResult && reason === JourneyExitCode.Quit
  innermost.end = isDone ? SessionStatus.Success : (ends[reason] ?? SessionStatus.Incomplete)
}
