import type { TestTable } from '../../registry/define-test.ts'

export const tests: TestTable = {
  FlashTest: () => import('./flash-test.tsx'),
  QR: () => import('./qr.tsx'),
}
