import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('IFrame', {
  usual: {
    props: { title: 'How was it?', srcDoc: '<body style="font: 16px sans-serif"><h1>How was it?</h1>' },
    continueButtonCaption: 'Continue',
  },
})
