import type { ContextLogger, LogContext } from '#device'
import { LogSeverity } from '#shared'

/** A business record: its type, and its data made from the facts that its operation is given. */
export interface ReportRecord<Facts extends unknown[]> {
  type: string
  data: (...facts: Facts) => object
  /** What else this record alone is filed under. */
  context?(...facts: Facts): LogContext
}

export function record<Facts extends unknown[] = []>(
  type: string,
  data: (...facts: Facts) => object = () => ({}),
): ReportRecord<Facts> {
  return { type, data }
}

/** The records of a reporter, by the name of the operation that writes them. */
export type RecordTable = Record<string, ReportRecord<never[]>>

export type RecordWriters<Records extends RecordTable> = {
  [Name in keyof Records]: (...facts: Parameters<Records[Name]['data']>) => ReturnType<ContextLogger['log']>
}

/** An operation for each record, which writes it through the logger. */
export function recordWriters<Records extends RecordTable>(
  logger: ContextLogger,
  records: Records,
): RecordWriters<Records> {
  const write =
    ({ type, data, context }: ReportRecord<never[]>) =>
    (...facts: never[]) =>
      logger.log(LogSeverity.info, type, data(...facts), context?.(...facts))
  const writers: [string, unknown][] = Object.entries(records).map(([name, record]) => [name, write(record)])
  return Object.fromEntries(writers) as RecordWriters<Records>
}
