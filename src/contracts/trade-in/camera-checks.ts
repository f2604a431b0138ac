/** The camera looks at the screen of another phone and has its damage measured. */
export interface ScreenDamageDetectorView {
  input: CameraCheckInput & {
    /** The other phone shows a code first, to prove that it is the one. */
    showAuthenticationQrCode?: boolean | undefined
    qrCodeValue?: string | undefined
    /** In milliseconds. */
    qrDetectionTimeout?: number | undefined
  }
  result: ScreenDamage | UndecidedCheck
  events: CameraCheckEvents & {
    onDeviceDetected: void
    onQrDetected: void
    onBeforeCapture: { captureIndex: number }
    onRetry: void
  }
}

/** The camera takes a picture of the back of another phone. */
export interface RearCasingView {
  input: CameraCheckInput
  result: CapturedDevice | UndecidedCheck
  events: CameraCheckEvents
}

export interface CameraCheckInput {
  strings?: Record<string, string | undefined> | undefined
  /** The customer's, for the service that looks at the picture. */
  token?: string | undefined
  facingMode?: string | undefined
  /** The height of the camera's picture. */
  idealStreamResolution?: number | undefined
  /** Offers the picture for download under this name. */
  fileName?: string | undefined
  /** In place of the usual buttons. */
  actions?: CameraCheckAction[] | undefined
  /** The picture is on its way to where it is kept. */
  uploading?: boolean | undefined
  /** It has arrived there: a check that can't judge it ends. */
  isKept?: boolean | undefined

  // How the camera finds the phone, and who looks at the picture.
  apiUrl?: string | undefined
  modelUrl?: string | undefined
  analyzeImageId?: string | undefined
  storeImageOnServer?: boolean | undefined
  returnFullPrediction?: boolean | undefined
  loggingContext?: Record<string, unknown> | undefined
  videoWidthParam?: number | undefined
  numberOfConsecutiveCellPhoneDetections?: number | undefined
  /** In milliseconds. */
  deviceDetectionTimeout?: number | undefined
  analysisTimeout?: number | undefined
  /** Settings of the camera that win over all others, by their names there. */
  cameraSettings?: Record<string, unknown> | undefined
}

export interface CameraCheckAction {
  /** "approve", "retry", "upload", "download", "manualFail" or "continue". */
  actionType: string
  caption?: string | undefined
  /** Expressions over what the view knows. */
  displayCondition?: string | undefined
  disabledCondition?: string | undefined
  variant?: string | undefined
  color?: string | undefined
}

interface CameraCheckEvents {
  /** The picture of the phone, byte by byte, to be kept. */
  onUploadImage: Uint8Array
}

export interface CapturedDevice {
  prediction?: unknown
  storedFileId?: string | undefined
  storedOutputFileId?: string | undefined
}

export interface ScreenDamage extends CapturedDevice {
  damagePercentage: number
}

/** The check ended without a picture that could be judged. */
export interface UndecidedCheck {
  timeout?: 'deviceDetection' | 'analysis'
  error?: true
  userFailure?: true
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ScreenDamageDetector: ScreenDamageDetectorView
    RearCasing: RearCasingView
  }
}
