/*
 * Prepares two sample states of the emails, a repair and a quick check, which share one look.
 */
import { viewStates } from '../../view-states.testing.ts'
import { repair, sessions } from '../timeline.testing.ts'
import { checkedPhone, reportOf } from './reports.testing.ts'

/**
 * Drops the report's own timeline, since each state supplies another.
 */
const { timeline: _, ...look } = reportOf(checkedPhone)

export const states = viewStates(
  'Emails',
  {
    'a repair': { ...look, timeline: [{ ...repair, troubleshoot: checkedPhone, wipe: sessions.wipe }] },
    'a quick check': { ...look, timeline: [checkedPhone] },
  },
  { madeFor: 'paper', alone: true },
)
