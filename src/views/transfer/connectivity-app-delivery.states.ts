/*
 * Sample data for the desktop view that offers ways to get the app onto a phone. Its single state
 * holds three options, and a small helper builds the button list for them. Only the first option
 * has an input field, so both kinds of card are on show.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * Returns a list because an option may have several buttons. No state is set, so the button is
 * neither hidden nor disabled by its data.
 */
const button = (id: string, caption: string) => [{ id, strings: { caption } }]

export const states = viewStates(
  'ConnectivityAppDelivery',
  {
    usual: {
      strings: { title: 'Get the app onto the phone', description: 'Choose what suits the customer.' },
      showDescription: true,
      connectionUserInstructionButton: { id: 'help', strings: { caption: 'How does this work?' } },
      deliveryOptions: [
        {
          id: '1',
          title: 'Text message',
          description: 'The customer opens the link in it.',
          icon: { icon: 'sms' },
          inputField: { input: { strings: { label: 'Phone number', placeholder: '+44 …' } } },
          actionButton: button('sms', 'Send'),
        },
        {
          id: '2',
          title: 'QR code',
          description: "The customer scans it with the phone's camera.",
          icon: { icon: 'qr_code_2' },
          actionButton: button('qr', 'Show'),
        },
        {
          id: '3',
          title: 'By cable',
          description: 'This computer installs the app.',
          icon: { icon: 'usb' },
          actionButton: button('cable', 'Install'),
        },
      ],
    },
  },
  { madeFor: 'desktop' },
)
