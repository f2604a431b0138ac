import type { IconDescriptor } from '../common/icon.ts'

/** A code that the customer scans with another phone. */
export interface ShowQRView {
  input: {
    /** What the code says. */
    cookie: string
    title: string
    description?: string | undefined
    buttonCaption: string
    id: string
    icon?: IconDescriptor | undefined
    /** Draws the dialog inside the view's own element. */
    disablePortal?: boolean | undefined
    /** Gives the dialog the theme's class of that name. */
    coverContainer?: boolean | undefined
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ShowQR: ShowQRView
  }
}
