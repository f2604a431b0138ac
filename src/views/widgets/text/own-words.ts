import { createContext, use } from 'react'

/** What the pieces themselves say. Everything else on the screen comes with a view's input. */
const english = {
  about: 'About',
  back: 'Back',
  cannotPrint: 'Nothing can be printed from this device.',
  close: 'Close',
  code: 'Code',
  continueWithout: 'Continue without it',
  copy: 'Copy',
  disconnect: 'Disconnect',
  hidePhone: 'Hide the phone',
  loading: 'Loading',
  menu: 'Menu',
  missingPage: 'It is not part of this version of the app.',
  next: 'Next',
  pageFailed: "This page can't be shown",
  progress: 'Progress',
  saveFile: 'Save as a file',
  selectAllFrom: 'Select all from',
  showPhone: 'Show the phone',
  sound: 'Sound',
  tryAgain: 'Try again',
  whyPageFailed: 'Please check your connection and try again.',
}

/** The same in the customer's language, as far as the app has them. */
export const OwnWords = createContext<Record<string, string>>({})

export function useOwnWords(): typeof english {
  return { ...english, ...use(OwnWords) }
}
