/** The answers that the pages of a wipe offer. */
export enum WipeOption {
  Yes = 'yes',
  No = 'no',
  Cancel = 'cancel',
  Continue = 'continue',
  Done = 'done',
}

/** What a wipe waits for the customer to do on the phone. */
export enum WipePendingAction {
  ANDROID_USB_DEBUGGING = 'usb_debugging_off',
  ANDROID_PENDING_TRUST = 'usb_debugging_authorization',
  IOS_PENDING_TRUST = 'ios_trust_pending',
}

/** How records name the stages in which an Apple phone is activated. */
export enum AppleActivationLog {
  ActivateStarted = 'ios-activation-started',
  ActivateEnded = 'ios-activation-ended',
  ActivateSuccess = 'ios-activation-ended-successfully',
  ActivateFailedFMIP = 'ios-activation-failed-fmip',
  ActivateFailed = 'ios-activation-failed',
}

/** How records name the ways to erase a phone. */
export enum WipeMethod {
  IOSWipeAndReload = 'ios-wipe-reload',
  IOSWipeAndReloadRecovery = 'ios-wipe-reload-recovery',
  IOS = 'ios',
  AndroidAgent = 'adb-agent',
  LG = 'factory-reset-lge',
  LGADB = 'factory-reset-lge-adb',
  Samsung = 'factory-reset-samsung',
}
