import { availableParallelism } from 'node:os'
import { defineConfig } from 'vitest/config'

const cores = availableParallelism()
/** On a busy machine, what takes an instant elsewhere may take seconds. */
const patience = { expect: { poll: { timeout: 15_000 } }, testTimeout: 180_000 }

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
          ...patience,
        },
      },
      // Those with a browser come after the others. It needs more than one core for each page that it shows.
      {
        test: {
          name: 'views',
          include: ['e2e/gallery/*.test.ts'],
          globalSetup: 'e2e/gallery/serve-gallery.ts',
          maxWorkers: 1,
          maxConcurrency: cores,
          sequence: { groupOrder: 1 },
          ...patience,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['e2e/*.test.ts'],
          globalSetup: 'e2e/serve-app.ts',
          maxWorkers: Math.ceil(cores / 2),
          sequence: { groupOrder: 2 },
          ...patience,
        },
      },
    ],
  },
})
