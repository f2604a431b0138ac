/** What the display is told besides the views. */
export interface ViewerParameters {
  theme: ThemeConfiguration
  /** The language of the app's texts, by its English name. */
  language?: string | undefined
  /** What the pieces of views say by themselves, in that language. */
  words?: Record<string, string> | undefined
}

/** The "theme" document. The theme alone holds colours, type and spacing; views only name their style rules. */
export interface ThemeConfiguration {
  /** Default input values by style name, for members that a view's own input does not give. */
  props?: Record<string, Record<string, unknown>>
  palette?: ThemePalette
  brandLogo?: { dark: string; main: string; light: string }
  /** Style rules by style name, then by rule name. */
  overrides?: Record<string, Record<string, unknown> | string[]>
  typography?: Record<string, unknown>
  /** Selects the flavour whose views replace default ones of the same names. */
  qorViewsFlavor?: string
  viewExceptions?: Record<string, unknown>
  /** Partial themes that a journey can ask for by name. */
  extensionThemes?: (Partial<ThemeConfiguration> & { name: string })[]
  /** How the guidance overlay looks over the phone's own screens. */
  guidanceStyleOverride?: { overrides?: { menu?: Record<string, unknown>; prompt?: Record<string, unknown> } }
}

export interface ThemePalette {
  type?: 'light' | 'dark'
  [colours: string]: unknown
}
