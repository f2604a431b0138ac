import {
  array,
  check,
  type GenericSchema,
  number,
  object,
  optional,
  partial,
  picklist,
  pipe,
  record,
  string,
  union,
  unknown,
} from 'valibot'
import type { ThemeConfiguration } from '#contracts'
import { deepMerge, documentContract } from '#shared'
import { loadDomainConfiguration } from './domain-configuration.ts'

const colourFormat = /^(#[\da-f]{3,8}|(rgb|hsl)a?\(.+\)|color\((srgb|display-p3|a98-rgb|prophoto-rgb|rec-2020) .+\))$/i
const colour = pipe(
  string(),
  check(written => colourFormat.test(written), 'This is no colour'),
)
const shades = object({ light: optional(colour), main: colour, dark: optional(colour), contrastText: optional(colour) })

const tones = optional(record(string(), union([colour, number()])))
const plainTones = optional(record(string(), string()))

/** What the kit works out more colours from. With a wrong one it could draw nothing at all. */
const palette = <Shades extends GenericSchema>(shades: Shades) =>
  optional(
    object({
      type: optional(picklist(['light', 'dark'])),
      primary: optional(shades),
      secondary: optional(shades),
      error: optional(shades),
      warning: optional(shades),
      info: optional(shades),
      success: optional(shades),
      progress: optional(shades),
      severity: optional(record(string(), shades)),
      text: tones,
      action: tones,
      common: plainTones,
      grey: plainTones,
      background: plainTones,
      tonalOffset: optional(union([number(), object({ light: number(), dark: number() })])),
      contrastThreshold: optional(number()),
    }),
  )

const named = record(string(), unknown())
const theme = {
  props: optional(record(string(), named)),
  /** By style name. "headReportHtml" is a list: what the heads of mails have besides. */
  overrides: optional(record(string(), union([array(string()), named]))),
  typography: optional(record(string(), unknown())),
  qorViewsFlavor: optional(string()),
}

/** How the app looks. */
export const themeDocument = documentContract<ThemeConfiguration>(
  'theme',
  object({
    ...theme,
    palette: palette(shades),
    extensionThemes: optional(array(object({ ...theme, name: string(), palette: palette(partial(shades)) }))),
  }),
)

/** The theme, or an empty one where it can't be used: a look keeps nobody out. */
export async function loadTheme(): Promise<ThemeConfiguration> {
  try {
    return await loadDomainConfiguration(themeDocument)
  } catch (error) {
    console.error(error)
    return {}
  }
}

/** The theme with its partial theme of that name laid over it. */
export function mergeExtensionTheme(theme: ThemeConfiguration, name: string | undefined): ThemeConfiguration {
  const extension = name && theme.extensionThemes?.find(each => each.name === name)
  return extension ? deepMerge(structuredClone(theme), extension) : theme
}
