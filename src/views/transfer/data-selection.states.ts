/*
 * Sample data for choosing what to move, in four situations. The base has two supported kinds,
 * both selected from the start, and one that can't be moved. The other states spread it and change
 * the capacity flag, the progress bar or the role.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * The final map gives all the kinds one and the same icon. Text messages have no defaultSelected,
 * which the view reads as not selected.
 */
const usual = {
  role: 'source' as const,
  strings: {
    title: 'What do you want to move?',
    titleAsTarget: 'On its way to this phone',
    selectAllCaption: 'Select all',
    exceededCapacityCaption: 'That is more than fits on your new phone. Leave something out to go on.',
    continueCaption: 'Start moving',
  },
  aggregationData: [
    { type: 'totalSelected', caption: 'Selected', value: '274.66 MB' },
    { type: 'availableStorage', caption: 'Still free on your new phone', value: '67.99 GB' },
  ],
  dataTypes: [
    { type: 'contacts', caption: 'Contacts', description: '248', isSupported: true, defaultSelected: true },
    { type: 'images', caption: 'Photos', description: '90, 274.66 MB', isSupported: true, defaultSelected: true },
    { type: 'sms', caption: 'Text messages', description: "Can't be moved to your new phone", isSupported: false },
  ].map(each => ({ ...each, icon: { icon: 'photo_library' } })),
  exceededCapacity: false,
}

/**
 * A progressBar is what tells the view that counting or moving is under way; there is no separate
 * flag.
 */
export const states = viewStates('DataSelection', {
  usual,
  'too much': { ...usual, exceededCapacity: true },
  counting: { ...usual, progressBar: { caption: 'Photos: 40 of 90 found', percent: 40 } },
  'on the new phone': { ...usual, role: 'target', progressBar: { caption: 'Photos: 40 of 90', percent: 40 } },
})
