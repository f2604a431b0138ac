import { addFamily, type JourneyFamily } from './flow-registry.ts'

const families = import.meta.glob<JourneyFamily>('./*/journeys.ts', { eager: true, import: 'journeys' })
for (const family of Object.values(families)) addFamily(family)
