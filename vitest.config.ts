import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: { include: ['{src,simulator,bench}/**/*.test.{ts,tsx}'], restoreMocks: true },
})
