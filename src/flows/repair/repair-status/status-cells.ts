/*
 * Turns a repair into a row of the lookup table and compares such rows for sorting.
 * `buildStatusRow` goes through the configured columns, finds the entry for each and lets the
 * function for its type in `values` make the cell. `compareTableRows` works on finished cells
 * alone, so rows sort by what they show and not by the session behind them.
 */
import type { TimelineSession } from '#contracts/history'
import type { LookupCell, LookupRow } from '#contracts/repair'
import type { Translate } from '#engine'
import {
  HistoryLookupColumn as Column,
  HistoryLookupStringKey,
  IntegrationStatus,
  SortOrder,
  sessionTime,
} from '#shared'
import type { RepairStatusDocument } from './repair-status-document.ts'

interface CellContext {
  session: TimelineSession
  storeId: string
  statuses: RepairStatusDocument['statuses']
  tx: Translate
}

type Value = (context: CellContext) => unknown

const attributesOf = ({ deviceInfo }: TimelineSession) => deviceInfo?.attributes

/** What a clerk reads of a repair, by column. */
const values: Record<Column, Value> = {
  [Column.DeviceDetails]({ session }) {
    const { nickname, make, model } = attributesOf(session) ?? {}
    // A nickname wins. Otherwise missing parts are dropped, so a phone without a make shows its
    // model with no stray space.
    return nickname || [make, model].filter(Boolean).join(' ')
  },
  [Column.Status]({ session, statuses, tx }) {
    const status = session.logisticsNotificationUpdates?.status
    return { caption: tx(statuses.transactionStatus[String(status ?? '')] ?? HistoryLookupStringKey.StatusUnknown) }
  },
  [Column.DeviceIMEI]({ session }) {
    const validation = session.eligibility?.validations?.find(({ validationId }) => validationId === 'imeiValidation')
    // Falls back on the IMEI from the eligibility check where the device has none, or an empty
    // one.
    return attributesOf(session)?.standardIdentifiers?.imei || String(validation?.value ?? '')
  },
  [Column.StatusDetails]({ session, statuses, tx }) {
    // Takes the first notification for the latest, so the list has to come newest first.
    const [latest] = session.logisticsNotificationUpdates?.notificationsWithTimestamps ?? []
    if (!latest && session.repairTicket?.output?.status === IntegrationStatus.Ok) {
      return { caption: tx('logistics_status_caption') }
    }
    const told = statuses.notifications[latest?.notification?.eventType ?? '']
    if (!told?.caption) return { caption: tx(HistoryLookupStringKey.StatusUnknown) }
    return { caption: tx(told.caption), icon: told.extra?.icon }
  },
  [Column.SubmissionDate]({ session }) {
    const { firstTime, timezoneOffsetHours: hours } = session.sessionInfo ?? {}
    const time = sessionTime({ firstTime }, 'firstTime').getTime()
    // Whole seconds since 1970, which sort as numbers; a time that can't be read leaves the cell
    // empty.
    return Number.isNaN(time) ? '' : Math.floor(time / 1000) + shownByItsClock(time, hours)
  },
  [Column.StoreId]: ({ storeId }) => storeId,
}

/** The table writes times by this computer's clock. The difference makes them read as they did where the phone was. */
function shownByItsClock(time: number, hours: number | null | undefined): number {
  // Say the phone was two hours ahead of UTC and this computer is one: 7200 - 3600 adds 3600
  // seconds, so 10:00 UTC reads 12:00 and not 11:00.
  return hours ? hours * 3600 + new Date(time).getTimezoneOffset() * 60 : 0
}

/** One repair as a row of the table. */
export function buildStatusRow({ columns, rows }: RepairStatusDocument['table'], context: CellContext): LookupRow {
  const cols = columns.map(({ id }) => {
    // A column without an entry still gets a cell, an empty one, which keeps cells and headings in
    // line.
    const row = rows.find(({ columnId }) => columnId === id)
    return { id, value: row ? values[row.type](context) : '', type: row?.type, options: row?.options } as LookupCell
  })
  return { cols, id: context.session.sessionInfo?.id ?? '', isSelectable: true }
}

/** Puts rows in order by what they show in a column. */
export function compareTableRows(one: LookupRow, other: LookupRow, columnId: string, order: string): -1 | 0 | 1 {
  const [a, b] = [one, other].map(({ cols }) => shownText(cols.find(({ id }) => id === columnId)?.value))
  // Equal or missing values count as a tie, and the sort leaves ties in their present order.
  if (a === b || a === undefined || b === undefined) return 0
  const isAscending = order === SortOrder.Asc
  // The comparison runs before `===`. For A and B, `a > b` is false: ascending gives -1,
  // descending 1.
  return a > b === isAscending ? 1 : -1
}

/** Captions are compared as the clerk reads them. */
function shownText(value: LookupCell['value'] | undefined): string | number | undefined {
  // Numbers stay numbers, as in text 10 would come before 9.
  if (typeof value === 'number') return value
  const caption = typeof value === 'object' && 'caption' in value ? value.caption : value
  return caption === undefined ? undefined : String(caption)
}
