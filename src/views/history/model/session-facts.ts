import type { IconDescriptor } from '#contracts'
import type {
  DeviceInfoCaptions,
  MobileDeviceAttributes,
  ResultIndicationIcons,
  TimelineDeviceInfo,
  TimelineSession,
  TimelineViewables,
} from '#contracts/history'

/** The attributes of what is a phone. */
export function mobileAttributes(device: TimelineDeviceInfo | null | undefined): MobileDeviceAttributes | undefined {
  const { attributes } = device ?? {}
  return attributes?.__typename === 'MobileDeviceAttributes' ? attributes : undefined
}

/** What a phone is and can be known by. */
export function getDeviceAttributeRows(
  device: TimelineDeviceInfo | null | undefined,
  { caption }: Pick<DeviceInfoCaptions, 'caption'>,
): { caption: string; value: string }[] {
  const { make, model, standardIdentifiers, capacityGB } = mobileAttributes(device) ?? {}
  const rows = [
    { caption: caption.make, value: make ?? '' },
    { caption: caption.model, value: model ?? '' },
  ]
  const { imei } = standardIdentifiers ?? {}
  if (imei) rows.push({ caption: caption.standardIdentifiers.imei, value: imei })
  if (capacityGB) rows.push({ caption: caption.capacityGB ?? '', value: String(capacityGB) })
  return rows
}

/** The code by which a repair is known to the customer, as the configuration chooses it. */
export function getRepairReferenceValue(
  { repairTicket, sessionInfo }: TimelineSession,
  { repairTicketInformation }: TimelineViewables,
): string | undefined {
  const choice = repairTicketInformation?.referenceNumber.useRefKey
  if (choice === undefined) return undefined
  const channel = sessionInfo?.channel?.[0] ?? ''
  const key = (typeof choice === 'string' ? choice : Object.hasOwn(choice, channel) && choice[channel]) || 'qorRef'
  const references: Partial<Record<string, string | null | undefined>> = {
    qorRef: repairTicket?.input?.qorRef,
    partnerRef: repairTicket?.output?.partnerRef || undefined,
  }
  return references[key] ?? undefined
}

/** Whether a report or the history of a repair shows the section. */
export function isReportSectionAllowed({
  sectionsFiltering,
  sectionName,
}: {
  sectionsFiltering: TimelineViewables['sectionsFiltering']
  sectionName: string
}): boolean {
  const { RepairReturn: included = [] } = sectionsFiltering?.include ?? {}
  const { RepairReturn: excluded = [] } = sectionsFiltering?.exclude ?? {}
  return !excluded.includes(sectionName) && (included.length === 0 || included.includes(sectionName))
}

export function getResultIndicationIcon(
  result: string | null | undefined,
  { testPassed, testFailed, testNA }: ResultIndicationIcons = {},
): IconDescriptor | undefined {
  const word = result?.toLowerCase() ?? ''
  if (['pass', 'ok'].includes(word)) return testPassed
  return ['fail', 'server_error'].includes(word) ? testFailed : testNA
}

/** Hides all but the last digits, for mails that others may read. */
export function maskImei(text: string): string {
  return text.replace(/\d{11}/, 'x'.repeat(12))
}

export type Verdict = 'success' | 'failure'

/** How a session ended. Of one that goes on, nobody knows yet. */
export function verdictOf(session: TimelineSession['sessionInfo']): Verdict | undefined {
  if (session?.state === 'InProgress') return undefined
  return session?.state === 'Success' ? 'success' : 'failure'
}
