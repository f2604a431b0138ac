/*
 * Maps the name of each sensor test to a dynamic import of the module exporting it, so that
 * listing a test doesn't load it.
 */
import type { TestTable } from '../../registry/define-test.ts'

const movement = () => import('./movement.tsx')
const counting = () => import('./counting.tsx')

export const tests: TestTable = {
  Accelerometer: movement,
  Gyroscope: movement,
  Orientation: () => import('./orientation.tsx'),
  Proximity: counting,
  LightSensor: counting,
  HeartRate: counting,
  ScanBluetoothDevice: counting,
  NFCDetector: () => import('./nfc-detector.tsx'),
}
