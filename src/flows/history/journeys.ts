import type { ContextLogger } from '#device'
import type { JourneyFamily } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'
import type { DeviceTimelineFlowInput, DeviceTimelineFlowResult } from './device-timeline-input.ts'
import type { PrintFlowInput } from './reports/print-flow.ts'
import type { ShareReportRequest } from './share-session.ts'

/** It tells whoever runs it more than the home screen listens to. */
const devicetimeline = async () =>
  (await import('./device-timeline-flow.ts')).deviceTimelineFlow as never as JourneyFlow

const shareReport = async () => (await import('./reports/share-report-flow.ts')).shareReportFlow as never as JourneyFlow

const print = async () => (await import('./reports/print-flow.ts')).printFlow as never as JourneyFlow

export const journeys: JourneyFamily = {
  home: { devicetimeline },
  hooks: { devicetimeline, shareReport, print },
  firstViews: { devicetimeline: 'DeviceTimeline' },
}

declare module '../flow-registry.ts' {
  interface NamedFlows {
    devicetimeline: { input: DeviceTimelineFlowInput; result: DeviceTimelineFlowResult }
    print: { input: PrintFlowInput; result: void }
    shareReport: {
      input: ShareReportRequest & { logger: ContextLogger }
      result: { emailAddress?: string | undefined }
    }
  }
}
