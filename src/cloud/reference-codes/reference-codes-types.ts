export enum ReferenceCodeAvailability {
  Available = 'AVAILABLE',
  ExistsWarning = 'EXISTS_WARNING',
  ExistsError = 'EXISTS_ERROR',
  ServerError = 'SERVER_ERROR',
  UnkonwnReferenceCodePool = 'UNKONWN_REFERENCE_CODE_POOL',
  CodeFormatError = 'CODE_FORMAT_ERROR',
}

export enum ReferenceCodeCreationStatus {
  CreatedNew = 'CREATED_NEW',
  CreatedWarning = 'CREATED_WARNING',
  UniquenessError = 'UNIQUENESS_ERROR',
  ServerError = 'SERVER_ERROR',
  UnkonwnReferenceCodePool = 'UNKONWN_REFERENCE_CODE_POOL',
}

export interface CreateReferenceCodeInput {
  poolName: string
}
