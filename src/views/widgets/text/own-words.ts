import { createContext, use } from 'react'

/**
 * What the pieces themselves say. Everything else on the screen comes with a view's input. What the start of the app can do without
 * stands in `all-words.ts`.
 */
const english = {
  appClosed: 'Quillor is closed',
  back: 'Back',
  close: 'Close',
  code: 'Code',
  continueWithout: 'Continue without it',
  copy: 'Copy',
  home: 'Home',
  isRenewed: 'Quillor has a new version',
  keepsTrying: 'This page stays as it is. The app keeps trying.',
  loading: 'Loading',
  lookingForConnection: 'Looking for a connection',
  lostComputer: "We can't reach your computer right now",
  lostPhone: "We can't reach your phone right now",
  menu: 'Menu',
  missingPage: 'It is not part of this version of the app.',
  next: 'Next',
  openAgain: 'Open it again',
  pageFailed: "This page can't be shown",
  progress: 'Progress',
  search: 'Search',
  sound: 'Sound',
  tryAgain: 'Try again',
  whyOpenAgain: 'Open the app again to use this page.',
  whyPageFailed: 'Please check your connection and try again.',
}

/** The same in the customer's language, as far as the app has them. */
export const OwnWords = createContext<Record<string, string>>({})

export function useOwnWords(): typeof english {
  return withOwnWords(use(OwnWords))
}

/** All of them, also where the app has no other words. */
export const withOwnWords = (words: Record<string, string> = {}) => ({ ...english, ...words })
