import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('MultiOptionSingleSelection', {
  usual: {
    strings: { title: 'How does your phone look?' },
    selectionsList: {
      strings: { label: 'Condition' },
      selectValues: [
        { value: 'good', label: 'As new' },
        { value: 'poor', label: 'Used' },
      ],
    },
  },
})
