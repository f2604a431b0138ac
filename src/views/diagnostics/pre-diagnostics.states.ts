/*
 * Sample data for the view shown before a run, with usual and with long texts. The spaces at the
 * ends of title and title2 belong to the sentence that the view joins from three parts.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * Neither action has a level, so the view makes the first one the main one.
 */
const actions = [
  { id: 'continueAutoTest', caption: 'Start testing' },
  { id: 'cancel', caption: 'Not now' },
]

export const states = viewStates('PreDiagnostics', {
  usual: {
    title: "Let's run 9 ",
    testPlural: 'tests',
    title2: " to find out what's wrong",
    subtitle: 'This will only take a few minutes.',
    shortDescription: 'Some tests may need your help.',
    icon: { icon: 'troubleshoot' },
    actions,
  },
  'long texts': {
    title: 'Let us run one ',
    testPlural: 'test',
    title2: ' to find out together why your phone gets hot and loses its charge so quickly',
    subtitle: 'We look at the battery, the screen, the apps and the connections, and tell you what helps.',
    shortDescription: 'You can stop at any time. Nothing on your phone changes unless you say so.',
    actions,
  },
})
