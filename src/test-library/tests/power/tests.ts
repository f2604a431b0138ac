/*
 * Maps the names of the power tests to functions that import their modules on demand; both
 * charging tests share one module.
 */
import type { TestTable } from '../../registry/define-test.ts'

const charging = () => import('./charging.tsx')

export const tests: TestTable = {
  BatteryDrain: () => import('./drain/battery-drain.tsx'),
  BatteryDrainV2: () => import('./drain/battery-drain-v2.tsx'),
  BatteryDrainV3: () => import('./game/battery-drain-v3.tsx'),
  BatteryDrainWeb: () => import('./drain/battery-drain-web.tsx'),
  ChargingTestV2: charging,
  WirelessCharging: charging,
}
