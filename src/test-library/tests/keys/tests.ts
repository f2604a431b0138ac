import type { TestTable } from '../../registry/define-test.ts'

export const tests: TestTable = {
  PhysicalButtonsTest: () => import('./physical-buttons-test.tsx'),
  PhysicalButtonsTestWeb: () => import('./physical-buttons-test-web.tsx'),
}
