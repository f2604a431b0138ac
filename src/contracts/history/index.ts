export type * from './timeline-session.ts'
