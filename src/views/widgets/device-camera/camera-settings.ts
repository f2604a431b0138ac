import type { ScreenDamageAnalysisResult } from '#shared'
import type { BoundingBox } from './object-detection.ts'

/** A phone on a picture. */
export interface DeviceCapture {
  completeImageBlob: Blob
  /** The phone alone. */
  deviceImageBlob: Blob
  /** Where it is on the complete picture, and how large that is. */
  detectedBbox: BoundingBox
  frame: { width: number; height: number }
  /** Whether a second look found it in the same place. */
  isPhoneDetected: boolean
  debugData: {
    originalBbox: BoundingBox
    reDetectInfo: { lastReDetectionBbox: BoundingBox; foundClasses: string[]; numberOfAttempts: number }
  }
}

export interface DetectionSettings {
  /** Where the model lies, and the service that judges the pictures. The app knows both by itself. */
  modelUrl?: string | undefined
  apiUrl?: string | undefined
  token?: string | undefined
  /** Whether the service keeps the pictures, and what it files its own records under. */
  storeImageOnServer?: boolean | undefined
  loggingContext?: Record<string, unknown> | undefined
  analyzeImageId?: string | undefined

  /** What the model may take the phone for. */
  deviceDetectionClasses?: string[] | undefined
  deviceDetectionScoreThreshold?: number | undefined
  /** The least part of the picture that the phone covers, from 0 to 1. */
  deviceDetectionRectPortionThreshold?: number | undefined
  /** How often the phone is found before it is photographed, and how often in a row it may be missed meanwhile. */
  numberOfConsecutiveCellPhoneDetections?: number | undefined
  consecutiveCellPhoneDetectionMargin?: number | undefined
  numberOfDeviceDetectionCaptures?: number | undefined
  /** What the picture of the phone shows around it, in pixels. */
  deviceDetectionCaptureMargin?: number | undefined

  /** Looks for the phone once more on the picture itself, so many times, and expects it this near, in pixels. */
  detectCapturedDevice?: boolean | undefined
  secondDetectionTries?: number | undefined
  secondDetectionDeviation?: number | undefined

  reportedImagesMimeType?: string | undefined
  reportedImagesQuality?: number | undefined

  /** In milliseconds; 0 is no limit. */
  deviceDetectionTimeout?: number | undefined
  analysisTimeout?: number | undefined
}

/** What happens before the camera. What gives a promise is waited for. */
export interface DetectionListeners {
  onVideoStreamReady?: ((stream: MediaStream) => void) | undefined
  /** Whether to look for the phone at this moment. */
  canCapture?: (() => Promise<boolean> | boolean) | undefined
  onCellPhoneDetectionNotCloseEnough?: (() => void) | undefined
  onCellPhoneDetectionProgress?: ((percent: number, bbox: BoundingBox) => void) | undefined
  onCellPhoneDetectionProgressReset?: (() => void) | undefined
  continueWithDetectionCapturing?: (() => Promise<unknown> | undefined) | undefined
  onBeforeCapture?: ((captureIndex: number) => Promise<unknown> | undefined) | undefined
  /** Whether the pictures are good enough. Otherwise the search goes on. */
  approvePredictionInput?: ((captures: DeviceCapture[]) => Promise<boolean>) | undefined
  onPrediction?: ((results: ScreenDamageAnalysisResult[]) => void) | undefined
  onDeviceDetectionTimeout?: (() => void) | undefined
  onAnalysisTimeout?: (() => void) | undefined
  /** Whatever went wrong, from the camera to the service. Nothing more comes after it. */
  onError?: ((error: unknown) => void) | undefined
}

export type CameraSettings = DetectionSettings & DetectionListeners

export const defaultSettings = {
  analyzeImageId: 'quillor-screen-damage-detector',
  deviceDetectionClasses: ['cell phone', 'tv', 'laptop'],
  deviceDetectionScoreThreshold: 0.5,
  deviceDetectionRectPortionThreshold: 0,
  numberOfConsecutiveCellPhoneDetections: 15,
  consecutiveCellPhoneDetectionMargin: 0,
  numberOfDeviceDetectionCaptures: 1,
  deviceDetectionCaptureMargin: 10,
  detectCapturedDevice: false,
  secondDetectionTries: 20,
  secondDetectionDeviation: 40,
  reportedImagesMimeType: 'image/png',
  reportedImagesQuality: 0.92,
  deviceDetectionTimeout: 0,
  analysisTimeout: 0,
} satisfies DetectionSettings

type WithDefaults = Omit<CameraSettings, keyof typeof defaultSettings> & typeof defaultSettings

/** Settings that are given as undefined are the usual ones, too. */
export function complete(settings: CameraSettings): WithDefaults {
  const given = Object.entries(settings).filter(([, value]) => value !== undefined)
  return { ...defaultSettings, ...Object.fromEntries(given) }
}
