import { viewStates } from '../view-states.testing.ts'

const actions = [
  { id: 'continueAutoTest', caption: 'Start testing' },
  { id: 'cancel', caption: 'Not now' },
]

export const states = viewStates('PreDiagnostics', {
  usual: {
    title: "Let's test your phone",
    subtitle: 'We test what could cause the problem. Some tests may need your help.',
    testPlural: 'There are 9 tests for this.',
    icon: { icon: 'troubleshoot' },
    actions,
  },
  'long texts': {
    title: 'Let us find out together why your phone gets hot and loses its charge so quickly',
    title2: 'What happens next',
    subtitle: 'We look at the battery, the screen, the apps and the connections, and tell you what helps.',
    shortDescription: 'You can stop at any time. Nothing on your phone changes unless you say so.',
    testPlural: 'There is one test for this.',
    actions,
  },
})
