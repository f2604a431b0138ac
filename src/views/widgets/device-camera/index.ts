export { type DeviceCapture, defaultSettings } from './camera-settings.ts'
export {
  type BoundingBox,
  type DetectedObject,
  loadObjectDetectionModel,
  type ObjectDetector,
} from './object-detection.ts'
export { PhonePhoto, useAddress } from './phone-photo.tsx'
export { ScreenDamageDetectorCamera, type ScreenDamageDetectorCameraProps } from './screen-damage-detector-camera.tsx'
export { waitForCode } from './wait-for-code.ts'
