import { viewStates } from '../view-states.testing.ts'

const parts = [
  {
    name: 'Screen',
    description: 'A new screen, fitted while you wait',
    imageUrl: './images/parts/screen.svg',
    formattedPrice: '£129',
    discountPrice: 99,
  },
  {
    name: 'Battery',
    description: 'As good as on the first day',
    imageUrl: './images/parts/battery.svg',
    formattedPrice: '£49',
  },
  { name: 'Camera and everything behind the rear casing', description: '', formattedPrice: 'Ask in a store' },
]

export const states = viewStates('RepairParts', {
  'parts and ways on': {
    parts,
    currency: '£',
    deviceFriendlyName: 'Aldermoor Seven',
    description: 'Is it <b>covered</b>? <a actionid="warranty">See your warranty</a>',
    actions: [
      { id: 'send', caption: 'Send in your phone' },
      { id: 'store', caption: 'Find a store' },
    ],
  },
  'nothing but a text': { parts: [], currency: '', description: 'Ask in a store.' },
})
