import { isRecord } from '#shared'
import { CloudEndpoint, callerOf, readJson } from './endpoint.ts'

/** A record as the app writes it. */
export interface LogRecord {
  event_id: string
  event_type: string
  event_time: string
  event_severity: string
  /** One member: what is told, by the record's type. */
  event_info: Record<string, unknown>
  /** The journey, its session and the like, by name. */
  context: Record<string, unknown>
}

/** What a phone can be found by, as queries name it. */
export interface DeviceFilters {
  IMEI?: string
  MSISDN?: string
  Serial?: string
  frameworkId?: string
}

interface Batch {
  device: DeviceFilters
  logs: LogRecord[]
}

/** What phones have written since the cloud was started, by account. */
const written = new Map<string, Batch[]>()

/** Takes in what a phone has logged. */
export const logRecords = new CloudEndpoint(async (request, response) => {
  const batch = (await readJson(request)) as Batch | undefined
  if (!isRecord(batch?.device) || !Array.isArray(batch.logs)) return response.writeHead(400).end()
  const { account } = callerOf(request)
  written.set(account, [...(written.get(account) ?? []), batch])
  response.end()
})

/** What both phones of a transfer have written about it, whoever they belong to. */
export function recordsOfPairing(pairing: unknown): LogRecord[] {
  const logs = [...written.values()].flat().flatMap(batch => batch.logs)
  return pairing ? logs.filter(({ context }) => context?.pairingContext === pairing) : []
}

/** The records of an account's phone, oldest first. Without filters they are those of all its phones. */
export function recordsOf(account: string, filters: DeviceFilters = {}): LogRecord[] {
  const wanted = Object.entries(filters) as [keyof DeviceFilters, string][]
  const batches = written.get(account) ?? []
  const ofComputers = recordsAbout(
    filters,
    batches.filter(isComputer).flatMap(({ logs }) => logs),
  )
  return batches.flatMap(batch => {
    const { device, logs } = batch
    if (isComputer(batch) && wanted.length > 0) return logs.filter(log => ofComputers.has(log))
    return wanted.every(([name, value]) => device[name] === undefined || device[name] === value) ? logs : []
  })
}

/** A store's computer has no number of its own, and writes about the phones on its cables. */
const isComputer = ({ device }: Batch) => device.IMEI === ''

/** A record that names no phone is about the one that its journey has named first: another may have come to the cable since. */
function recordsAbout({ IMEI, Serial }: DeviceFilters, logs: LogRecord[]): Set<LogRecord> {
  const namesPhone = ({ context }: LogRecord) => Boolean(context?.IMEI || context?.Serial)
  // An installation that goes on with another phone is a journey of its own.
  const journeyOf = ({ context }: LogRecord) => context?.Flash ?? context?.journeySessionGuid
  const named = logs.filter(namesPhone).toReversed()
  const firstNamed = new Map<unknown, LogRecord>(named.map(log => [journeyOf(log) ?? 'none', log]))
  const isAbout = (log: LogRecord) => {
    const { context } = (namesPhone(log) ? log : firstNamed.get(journeyOf(log))) ?? {}
    return Boolean((IMEI && context?.IMEI === IMEI) || (Serial && context?.Serial === Serial))
  }
  return new Set(logs.filter(isAbout))
}
