import { IntegrationStatus, RepairNotificationType } from './enumerations/timeline.ts'

type Maybe<Value> = Value | null | undefined

/** What a session of the history tells of a repair. */
interface Repair {
  repairTicket?: Maybe<{ output?: Maybe<{ status?: Maybe<string> }> }>
  logisticsNotificationUpdates?: Maybe<{
    notificationsWithTimestamps?: Maybe<readonly { notification?: Maybe<{ eventType?: Maybe<string> }> }[]>
  }>
}

const newsOf = ({ logisticsNotificationUpdates }: Repair) =>
  logisticsNotificationUpdates?.notificationsWithTimestamps ?? []

const isTaken = ({ repairTicket }: Repair) => repairTicket?.output?.status === IntegrationStatus.Ok

/** The phone is on its way home. */
export const isSentBack = (repair: Repair): boolean =>
  newsOf(repair).some(({ notification }) => notification?.eventType === RepairNotificationType.DeviceShippedBack)

/** The repair shop has the order, and the phone is not on its way home yet. */
export const isInRepair = (repair: Repair): boolean => isTaken(repair) && !isSentBack(repair)

/** The repair shop has the order, and has told nothing since. */
export const isJustOrdered = (repair: Repair): boolean => isTaken(repair) && newsOf(repair).length === 0
