/*
 * Maps the names of the automatic tests to one shared loader, which imports their module only when
 * it is called.
 */
import type { TestTable } from '../../registry/define-test.ts'

const checks = () => import('./checks.ts')

export const tests: TestTable = {
  AutoCamera: checks,
  AutoFingerprint: checks,
  ChargingVerification: checks,
  EnterpriseProfileVerification: checks,
  GPSScan: checks,
  Magnetometer: checks,
  SDCardVerification: checks,
  SimCardVerification: checks,
  Storage: checks,
}
