import type { ActionControl } from '../common/action-control.ts'
import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'

/** An article to read: its text, what can be done about it, and how the customer likes it. */
export interface ContentView {
  input: {
    /** The article is on its way. */
    isLoading?: boolean | undefined
    strings: {
      /** The article's markup. */
      body: string
      title?: string | undefined
      description?: string | undefined
      /** For the buttons with which the article hides and shows its pictures. */
      hide_image_button: string
      show_image_button: string
    }
    availableActions?: (ActionControl & { accessibilityOptions?: object | undefined })[] | undefined
    /** A note under the article, which may hold markup. */
    externalContent?: { icon?: IconDescriptor | undefined; html?: string | undefined } | undefined
    starRating?: StarRating | undefined
    icons?: Record<string, IconDescriptor | undefined> | undefined
    search?: object | undefined
    tutorials?: object[] | undefined
    toggleView?: boolean | undefined
  }
  result: undefined
  events: {
    /** The address as the article has it. */
    contentLink: { link: string }
    action: { id: string }
    rating: { pageId: string; givenRate: number }
    /** The customer wants to say more about their rating. */
    additionalRating: { pageId: string }
    feedback: { pageId: string; feedback: string; action: 'cancel' | 'submit' }
  }
}

/** The captions of a rating in stars, which may hold markup, and what may follow it. Times are in milliseconds. */
export interface StarRating {
  pageId: string
  rating?: { description: string; numberOfStars: number; waitDurationMilliseconds: number } | undefined
  tellUsMore?: { preButtonQuestion: string; action: ViewActionButton; postButtonQuestion: string } | undefined
  feedback?:
    | {
        title: string
        description?: string | undefined
        cancelButton: ViewActionButton
        submitButton: ViewActionButton
        inputText: { strings: { label: string; placeholder: string; defaultValue?: string; helperText: string } }
        inputTextNoteChars: string
        inputTextNoteOf: string
        maxInputLength: number
      }
    | undefined
  toast?: { toastMessage: string; durationInMilliseconds: number } | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ContentView: ContentView
  }
}
