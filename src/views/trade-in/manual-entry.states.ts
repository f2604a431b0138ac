import { EntryControlType, EntryInputType } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const { Text, Select, Autocomplete, Checkbox, Question, Checklist } = EntryControlType
const selectValues = [
  { value: 'post', label: 'By post' },
  { value: 'shop', label: 'In a shop' },
]
const strings = { title: 'Where may we send the money?', description: 'We need this once we have your phone.' }

export const states = viewStates('ManualEntry', {
  empty: {
    strings,
    continueButtonCaption: 'Continue',
    entryList: [{ id: 'name', type: Text, required: true, strings: { label: 'Your name', placeholder: 'Ana Silva' } }],
  },
  filled: {
    strings,
    continueButtonCaption: 'Continue',
    entryList: [
      { id: 'name', type: Text, strings: { label: 'Your name', value: 'Ana Silva' } },
      {
        id: 'email',
        type: Text,
        inputType: EntryInputType.Email,
        validations: { type: 'email' },
        strings: { label: 'Email address', helperText: 'For the receipt', value: 'ana@example.com' },
      },
      { id: 'way', type: Select, selectValues, strings: { label: 'How will you hand it in?', value: 'shop' } },
      { id: 'bank', type: Autocomplete, selectValues, strings: { label: 'Your bank' } },
      {
        id: 'day',
        type: Text,
        inputType: EntryInputType.Date,
        validations: { type: 'date', dateFormat: 'dd/MM/yyyy' },
        strings: { label: 'Bought on', value: '2026-07-03T10:00:00.000Z' },
      },
      { id: 'terms', type: Checkbox, strings: { label: 'I own this phone' } },
      {
        id: 'charger',
        type: Question,
        options: [
          { id: 'yes', caption: 'Yes', result: 'pass', defaultSelected: true },
          { id: 'no', caption: 'No', result: 'fail' },
        ],
        strings: { label: 'Do you still have the charger?' },
      },
      { id: 'more', type: Text, inputType: EntryInputType.LongText, strings: { label: 'Anything else?' } },
    ],
  },
  checklist: {
    strings: { title: 'Before you hand it in' },
    continueButtonCaption: 'Continue',
    entryList: [
      {
        id: 'list',
        type: Checklist,
        strings: {},
        fieldset: [
          { id: 'backup', defaultState: 'checked', strings: { label: 'My photos and messages are saved' } },
          { id: 'sim', strings: { label: 'I took out the SIM card' } },
        ],
      },
    ],
  },
})
