import type { IconDescriptor } from '../common/icon.ts'

/** Opens a journey with the ways that it can go. Texts may hold markup. */
export interface JourneyIntroView {
  input: {
    strings: { title?: string | undefined; description?: string | undefined; buttons_connector_caption?: string }
    options: JourneyIntroOption[]
    /** The journey is getting ready. */
    isLoading?: boolean
  }
  /** The id of the pressed card. */
  result: { optionSelected: string } | undefined
  events: object
}

export interface JourneyIntroOption {
  id: string
  /** "large" draws the icon and the description, everything else a line. */
  type?: string | undefined
  caption: string
  description?: string | undefined
  icon?: IconDescriptor | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    JourneyIntro: JourneyIntroView
  }
}
