import { createTheme, type Theme, type ThemeOptions } from '@mui/material/styles'
import type { ThemeConfiguration } from '#contracts'

/** The kit's theme from the theme document: default input and style rules reach views and widgets by style name. */
export function buildTheme({ palette = {}, typography, overrides = {}, props = {} }: ThemeConfiguration): Theme {
  const { type = 'light', ...colours } = palette
  const styleNames = new Set([...Object.keys(overrides), ...Object.keys(props)])
  const components = Object.fromEntries(
    [...styleNames].map(name => [name, { defaultProps: props[name], styleOverrides: overrides[name] }]),
  )
  return createTheme({ palette: { mode: type, ...colours }, typography, components } as ThemeOptions)
}
