import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,simulator}/**/*.test.{ts,tsx}'],
          setupFiles: 'vitest.setup.ts',
          isolate: false,
          restoreMocks: true,
          testTimeout: 20_000,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['e2e/*.test.ts'],
          globalSetup: 'e2e/serve-app.ts',
          testTimeout: 60_000,
          // They get the machine to themselves, after the others.
          sequence: { groupOrder: 1 },
        },
      },
      {
        test: {
          name: 'views',
          include: ['e2e/gallery/*.test.ts'],
          globalSetup: 'e2e/gallery/serve-gallery.ts',
          testTimeout: 60_000,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
