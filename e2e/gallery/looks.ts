import type { ThemeConfiguration } from '#contracts'
import { deepMerge } from '#shared'
import packagedTheme from '../../configuration/theme.json'

/** Set by `shoot.mjs`: where screenshots go, and another theme or flavour to look at. */
const { SHOTS_FOLDER, SHOTS_THEME: themeName, SHOTS_FLAVOUR: flavourName } = process.env
export const folder = SHOTS_FOLDER

export interface Look {
  width: number
  height: number
  textSize?: string
  media?: 'print' | null
}

/** How something is looked at, by what it is made for. */
export const looks: Record<'phone' | 'desktop' | 'paper', Record<string, Look>> = {
  phone: {
    upright: { width: 360, height: 740 },
    'on its side': { width: 740, height: 360 },
    'large text': { width: 360, height: 740, textSize: '200%' },
  },
  desktop: { desktop: { width: 1280, height: 800 } },
  paper: { 'on paper': { width: 794, height: 1123, media: 'print' } },
}

/** The packaged theme, with the extension theme and the flavour that are asked for. */
export function themeOf(flavour = ''): ThemeConfiguration {
  const base = packagedTheme as ThemeConfiguration
  const extension = base.extensionThemes?.find(({ name }) => name === themeName) ?? {}
  return deepMerge(structuredClone(base), {
    ...extension,
    qorViewsFlavor: flavour || flavourName || base.qorViewsFlavor,
  })
}
