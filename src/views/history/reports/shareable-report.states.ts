import { viewStates } from '../../view-states.testing.ts'
import { sessions } from '../timeline.testing.ts'
import { checkedPhone, reportOf } from './reports.testing.ts'

const asMail = (session: Parameters<typeof reportOf>[0]) => ({ ...reportOf(session), presentEmail: true })

export const mails = viewStates('ShareableReport', {
  'as a mail': { ...asMail(checkedPhone), isPreset: true },
  'of a transfer': asMail(sessions.transfer),
  'of a wipe that failed': asMail(sessions.wipe),
})

export const papers = viewStates(
  'ShareableReport',
  { 'for paper': { ...asMail(checkedPhone), templateName: 'SessionReport' } },
  { madeFor: 'paper', alone: true },
)
