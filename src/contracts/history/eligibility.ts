import type { TimelineIcons, TimelineStrings } from './device-timeline.ts'
import type { EligibilityResults } from './timeline-session.ts'
import type { TimelineViewables } from './timeline-viewables.ts'

/** What was checked about a phone, and what was answered, by itself. */
export interface EligibilityView {
  input: {
    results: EligibilityResults | null | undefined
    timelineViewables?: TimelineViewables | undefined
    icons: TimelineIcons
    strings: Pick<TimelineStrings, 'test'>
    minimalView?: boolean | undefined
    defaultExpanded?: boolean | undefined
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Eligibility: EligibilityView
  }
}
