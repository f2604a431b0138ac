export type * from './pop-ups-list.ts'
export type * from './promotion.ts'
export type * from './redirect.ts'
export type * from './shown-card.ts'
