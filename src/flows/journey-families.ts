// Journeys may ask the cloud. The landing page does not.
import '#cloud'
import type { JourneyFamily } from './flow-registry.ts'

/** Each family of journeys lists its own, in its file `journeys.ts`. */
export const journeyFamilies = Object.values(
  import.meta.glob<JourneyFamily>('./*/journeys.ts', { eager: true, import: 'journeys' }),
)
