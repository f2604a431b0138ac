import { viewStates } from '../../view-states.testing.ts'
import { repair, sessions } from '../timeline.testing.ts'
import { checkedPhone, reportOf } from './reports.testing.ts'

const asMail = (session: Parameters<typeof reportOf>[0]) => ({ ...reportOf(session), presentEmail: true })
const onPaper = (session: Parameters<typeof reportOf>[0]) => ({ ...asMail(session), templateName: 'SessionReport' })

export const mails = viewStates('ShareableReport', {
  'as a mail': { ...asMail(checkedPhone), isPreset: true },
  'of a transfer': asMail(sessions.transfer),
  'of a wipe that failed': asMail(sessions.wipe),
})

export const papers = viewStates(
  'ShareableReport',
  {
    'for paper': onPaper(checkedPhone),
    'of a transfer for paper': onPaper(sessions.transfer),
    'of a repair for paper': onPaper(repair),
  },
  { madeFor: 'paper', alone: true },
)
