import { availableParallelism } from 'node:os'
import { defineConfig } from 'vitest/config'

const cores = availableParallelism()
/** On a busy machine, what takes an instant elsewhere may take seconds. */
const patience = { expect: { poll: { timeout: 30_000 } }, testTimeout: 300_000, hookTimeout: 300_000 }

/** Where no browser is needed, whoever waits that long waits for ever. */
const unitPatience = { ...patience, testTimeout: 60_000, hookTimeout: 60_000 }
const unit = { setupFiles: 'vitest.setup.ts', isolate: false, restoreMocks: true, ...unitPatience }

export default defineConfig({
  test: {
    silent: 'passed-only',
    projects: [
      // Those of components have a page. They come after the others, because each change between the two starts a process anew.
      { test: { ...unit, name: 'unit', include: ['{src,simulator}/**/*.test.ts'] } },
      {
        test: {
          ...unit,
          name: 'unit-components',
          include: ['{src,simulator}/**/*.test.tsx'],
          environment: 'jsdom',
          sequence: { groupOrder: 1 },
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
          sequence: { groupOrder: 2 },
          ...patience,
        },
      },
      {
        test: {
          name: 'journeys',
          include: ['e2e/*.test.ts'],
          globalSetup: 'e2e/serve-app.ts',
          isolate: false,
          maxWorkers: Math.ceil(cores / 2),
          sequence: { groupOrder: 3 },
          ...patience,
        },
      },
    ],
  },
})
