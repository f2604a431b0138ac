import { EntryControlType } from '#shared'
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('PromptInputFields', {
  usual: {
    title: 'Who is it for?',
    subtitle: 'The order goes to this person.',
    description: 'Ask for a document with a picture before you hand anything out.',
    buttonTitle: 'Continue',
    fields: [
      { id: 'store', type: EntryControlType.Text, disabled: true, strings: { label: 'Store', defaultValue: 'Strand' } },
      {
        id: 'document',
        type: EntryControlType.Select,
        required: true,
        strings: { label: 'Document', defaultValue: 'passport' },
        selectValues: [
          { value: 'passport', label: 'Passport' },
          { value: 'licence', label: 'Driving licence' },
        ],
      },
      {
        id: 'email',
        type: EntryControlType.Text,
        strings: { label: 'Email address, for the receipt and the invoice', errorMessage: 'This is no address' },
        validations: { type: 'email' },
      },
    ],
  },
})
