import type { JourneyFamily } from '../flow-registry.ts'

const healthcheck = async () => (await import('./check/healthcheck-flow.ts')).healthcheckFlow
const troubleshoot = async () => (await import('./troubleshoot/troubleshoot-flow.ts')).troubleshootFlow

export const journeys: JourneyFamily = { home: { healthcheck, troubleshoot }, hooks: { healthcheck, troubleshoot } }
