import type { ApiFacade } from '#device'
import { deepMerge, toBase64 } from '#shared'
import { askService, callService } from '../call-service.ts'
import { AuditLogSdk } from './audit-log-sdk.ts'
import { CloudStorageSdk } from './cloud-storage-sdk.ts'
import { DevicesIssuesSdk } from './devices-issues-sdk.ts'
import type { AuditLogInput, FileUpload, ListItemsInput } from './qor-cloud-types.ts'

const { FileUpload: Upload, GetURLs, ListItemsWithoutURL } = CloudStorageSdk

export async function uploadFile(api: ApiFacade, { content, destination, ...file }: FileUpload) {
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : content
  const { key, profileId } = destination
  const sent = { ...file, content: toBase64(bytes), destination: { key, profileId: String(profileId) } }
  return doneOrStatus(await askService(api, Upload, { input: { file: sent } }))
}

export async function getURLs(api: ApiFacade, input: ListItemsInput) {
  return doneOrStatus(await askService(api, GetURLs, { input }))
}

export async function listItemsWithoutURL(api: ApiFacade, input: ListItemsInput) {
  return doneOrStatus(await askService(api, ListItemsWithoutURL, { input }))
}

/** Of a refusal there is nothing but its status. */
function doneOrStatus<Answer extends { status: string | null }>(
  answer: Answer | null | undefined,
): Partial<Answer> & Pick<Answer, 'status'> {
  if (answer?.status === 'OK') return answer
  return { status: answer?.status ?? null } as Partial<Answer> & Pick<Answer, 'status'>
}

export function listEvents(api: ApiFacade, input: AuditLogInput) {
  return callService(api, AuditLogSdk.ListEvents, { input })
}

/** What was changed may be too much for one answer. In any other mode than the usual one, it comes in parts. */
export async function eventDetails(
  api: ApiFacade,
  input: AuditLogInput & { eventId: string },
  mode: 'OneRequest' | 'SeveralRequests' = 'OneRequest',
) {
  if (mode === 'OneRequest') return callService(api, AuditLogSdk.EventDetails, { input })
  const { EventDetailsWithoutAuditData, AuditDataBefore, AuditDataAfter, AuditDataDiff } = AuditLogSdk
  const [event, ...parts] = await Promise.all([
    callService(api, EventDetailsWithoutAuditData, { input }),
    callService(api, AuditDataBefore, { input }),
    callService(api, AuditDataAfter, { input }),
    callService(api, AuditDataDiff, { input }),
  ])
  return parts.reduce((whole, part) => deepMerge(whole, part), event)
}

export const getIssue = (api: ApiFacade, input: object) => askService(api, DevicesIssuesSdk.GetIssue, { input })
export const listIssues = (api: ApiFacade, input: object) => askService(api, DevicesIssuesSdk.ListIssues, { input })
export const listLabels = (api: ApiFacade, input: object) => askService(api, DevicesIssuesSdk.ListLabels, { input })
export const search = (api: ApiFacade, input: object) => askService(api, DevicesIssuesSdk.Search, { input })
