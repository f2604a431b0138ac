import { viewStates } from '../view-states.testing.ts'
import { look, repair, sessions } from './timeline.testing.ts'

const alone = (name: keyof typeof sessions) => ({ ...look, timeline: [sessions[name]], sessionsPerPage: 5 })
const running = {
  title: 'Copying to your new phone',
  timeIndication: 'About 3 minutes left',
  progress: 42,
  sizeProgress: '<b>1.2 GB</b> of 2.8 GB',
  transferSpeed: 18.25,
  transferUnits: 'MBits/s',
  currentFile: 'A very long name of a holiday video by the sea.mp4',
}

export const states = viewStates(
  'DeviceTimeline',
  {
    'several sessions': {
      ...look,
      timeline: Object.values(sessions),
      sessionsPerPage: 4,
      forceShowContinueButton: true,
    },
    'a health check': alone('healthcheck'),
    'tests and advice': {
      ...alone('troubleshoot'),
      reportOptions: { report: [{ id: 'mail', action: 'sendEmail', caption: 'Email report' }] },
    },
    'a trade-in': alone('tradein'),
    'a transfer': alone('transfer'),
    'a failed wipe': alone('wipe'),
    'a repair': { ...look, timeline: [repair] },
    'the price of a repair': { ...look, timeline: [repair], isRepairStatus: true },
    'the price of a repair, on the phone': { ...look, timeline: [repair], isRepairStatus: true, minimalView: true },
    'new software': alone('flash'),
    'a running transfer': { ...look, minimalView: true, realtimeUpdate: { transfer: { inProgress: running } } },
    'the end of a transfer': {
      ...alone('transfer'),
      minimalView: true,
      realtimeUpdate: {
        transfer: {
          summary: {
            role: 'source',
            destination: 'Aldermoor Seven',
            dataSent: '2.8 GB',
            avgSpeed: '18.3 MBits/s',
            totalTime: '5 minutes',
          },
        },
      },
    },
    'contacts that are still on their way': {
      ...alone('transfer'),
      minimalView: true,
      realtimeUpdate: {
        transfer: {
          summary: {
            role: 'target',
            destination: 'Aldermoor Seven',
            dataSent: '2.8 GB',
            avgSpeed: '18.3 MBits/s',
            totalTime: '5 minutes',
            contactsLeft: { title: 'Contacts still on their way: 200', description: 'Keep Quillor until then.' },
          },
        },
      },
    },
    'no sessions': {
      ...look,
      noTimeline: {
        title: 'Nothing here yet',
        description: "Once you check your phone, have it repaired or move to a new one, you'll find it here.",
        icon: { icon: 'history', iconType: 'material' },
      },
    },
  },
  {
    press: {
      'tests and advice': ['^Tests', '^Advice'],
      'a trade-in': ['^Condition', '^Erasing'],
      'a repair': ['^Repair', '^Your details', '^Shipping', '^Warranty', '^Store'],
    },
  },
)
