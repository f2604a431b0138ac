import { flag, optional, request, serviceTable, text, texts } from './service-table.ts'

export enum LrmRequest {
  MonitorResource,
  ChangeResourcesPriority,
  GetResources,
  GetDownloadPath,
}

export enum ResourcePriority {
  Lower,
  Raise,
  Immediate,
}

export interface ResourceStatus {
  /** What stands in its address after "lrm://file/". */
  id: string
  status: string
  /** Whether the file is there, as the computer sees it, and how its download stands. */
  lrmStatus?: string
  downloadStatus?: string
  bytesTransferred?: number
  totalSizeInBytes?: number
  absolutePath?: string
  /** Of a file that is there, in hexadecimal digits. */
  sha256?: string
  errorCode?: number
  errorDescription?: string
}

/** Large files that the phone downloads and keeps, by addresses that begin with "lrm:". */
export const lrm = serviceTable('lrm', LrmRequest, {
  /** Answers once the resource is there. */
  monitorResource: request(LrmRequest.MonitorResource, text('resourceUri'))
    .answers<{ absolutePath: string }>()
    .stops()
    .survivesReconnection(),
  /** Its data is the caller's own record. */
  changeResourcesPriority: request(LrmRequest.ChangeResourcesPriority).answers<unknown>(),
  getResources: request(LrmRequest.GetResources, texts('resourcesUri'), optional(flag('isLegacyLRM'))).answers<
    ResourceStatus[]
  >(),
  getDownloadPath: request(LrmRequest.GetDownloadPath).answers<string>(),
})
