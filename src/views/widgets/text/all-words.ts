import { useOwnWords } from './own-words.ts'

/** What the pieces say that only come with a journey or in a store. The start of the app goes without. */
export const lateWords = {
  about: 'About',
  cameraFailed: "We can't open the camera. Allow it for this app, close others that use it, and try again.",
  cannotPrint: "If nothing opened, this device can't print.",
  closeSearch: 'Close the search',
  disconnect: 'Disconnect',
  findStore: 'Find a store',
  hidePhone: 'Hide the phone',
  language: 'Language',
  qrCode: 'QR code',
  remoteScreen: 'Remote screen',
  saveFile: 'Save as a file',
  selectAllFrom: 'Select all from',
  showPhone: 'Show the phone',
  skip: 'Skip',
}

export const useAllWords = () => ({ ...lateWords, ...useOwnWords() })
