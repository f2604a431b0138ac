export enum BonusType {
  Percent = 'PERCENT',
  FixedSum = 'FIXED_SUM',
}

export enum CarrierLockState {
  Unknown = 'UNKNOWN',
  Locked = 'LOCKED',
  Unlocked = 'UNLOCKED',
}

export interface DeviceCodesInput {
  searchAttributes: {
    capacityGB: number
    make: string
    model: string
    carrierLock: { lockState: CarrierLockState; carrierName?: string } | null
  }
}

export interface DeviceQuestionsInput {
  deviceCode: string
  language: string
}

export interface DeviceInitialOffersInput {
  deviceCode: string
  /** Empty for the currency that the service is configured with. */
  currency: string
}

export interface DeviceFinalOfferInput extends DeviceInitialOffersInput {
  answersToQuestions: { id: string; questionId: string; text?: string }[]
  timelineSessionKeys?: { referenceCodePoolName: string }
}
