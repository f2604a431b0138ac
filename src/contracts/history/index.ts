export type * from './device-timeline.ts'
export type * from './eligibility.ts'
export type * from './timeline-session.ts'
export type * from './timeline-viewables.ts'
