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
  id: string
  status: string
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
