export enum FileUploadStatus {
  Ok = 'OK',
  Unauthorized = 'UNAUTHORIZED',
  ServerError = 'SERVER_ERROR',
  InvalidDestination = 'INVALID_DESTINATION',
  PayloadTooLarge = 'PAYLOAD_TOO_LARGE',
  InvalidTags = 'INVALID_TAGS',
}

export enum ListItemsStatus {
  Ok = 'OK',
  Unauthorized = 'UNAUTHORIZED',
  ServerError = 'SERVER_ERROR',
  InvalidDestination = 'INVALID_DESTINATION',
}

export enum AuditLogType {
  Tradein = 'TRADEIN',
}

/** How the audit log answers. */
export enum ListEventsStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
  InputError = 'INPUT_ERROR',
}
export { ListEventsStatus as EventDetailsStatus }

export enum AuditOperationType {
  Create = 'CREATE',
  Update = 'UPDATE',
  Delete = 'DELETE',
  Read = 'READ',
}

export enum DevicesIssuesStatus {
  Ok = 'OK',
  InvalidInput = 'INVALID_INPUT',
  ServerError = 'SERVER_ERROR',
}

export interface FileTag {
  key: string
  value: string
}

/** A file for one profile's place in the cloud. */
export interface FileUpload {
  content: string | Uint8Array
  /** A media type, such as "image/png". */
  contentType: string
  destination: { profileId: string | number; key: string }
  tags?: FileTag[]
}

export interface ListItemsInput {
  searchParameters: { prefix: string; profileId: string | number }
}

export interface AuditLogInput {
  auditLogType: AuditLogType
}

/** One service of the maker's cloud, as its status page tells of it. */
export interface MonitoredService {
  name: string
  status: string
  [fact: string]: unknown
}
