import { ActionState, PairingDisplay } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const button = (id: string, caption: string) => [{ id, state: ActionState.Enabled, strings: { caption } }]

export const states = viewStates(
  'QrDeliveryAndConnect',
  {
    usual: {
      strings: {
        or: 'or',
        qrDownloadTitle: 'Get the app onto the phone',
        connectionMethodTitle: 'Then connect it',
        connectionMethodDescription: 'Open the app, and choose "Connect to a store".',
      },
      qrLink: 'https://www.kintavo.example/app',
      deliveryOptions: [
        {
          id: 'sms',
          title: 'By text message',
          description: 'The customer gets a link.',
          icon: { icon: 'sms' },
          inputField: { input: { strings: { label: 'Phone number' } } },
          actionButton: button('SMSLink', 'Send'),
        },
        {
          id: 'cable',
          title: 'By cable',
          description: 'Works without a network.',
          icon: { icon: 'usb' },
          actionButton: button('SideLoad', 'Show me how'),
        },
      ],
      connectionMethods: [
        { id: 'qr', type: PairingDisplay.ShowQR, caption: 'Scan this code', image: { id: 'room 12' } },
        {
          id: 'code',
          type: PairingDisplay.EnterCode,
          caption: 'Enter the code',
          connectButtonCaption: 'Connect',
          input: { input: { strings: { label: "The phone's code", placeholder: '123456' } } },
        },
      ],
    },
  },
  { madeFor: 'desktop', alone: true },
)
