import { darken, type PaletteColor, type Theme } from '@mui/material'
import { deepMerge } from '#shared'

/** Dark themes would drown the page in ink, and a mail in the dark. */
export function forPaper(theme: Theme, customPalette: Record<string, unknown> = {}): Theme {
  const { mode, primary, error, warning, info, success } = theme.palette
  const dark = ({ main }: PaletteColor) => ({ main: darken(main, 0.5), contrastText: '#fff' })
  const light = {
    mode: 'light',
    primary: dark(primary),
    error: dark(error),
    warning: dark(warning),
    info: dark(info),
    success: dark(success),
    background: { default: '#fff', paper: '#fff' },
    text: { primary: '#16202e', secondary: '#56687d' },
    divider: '#dde3ea',
  }
  // A copy: the app goes on with the theme's own.
  const palette = deepMerge({}, theme.palette)
  if (mode === 'dark') deepMerge(palette, light)
  return { ...theme, palette: deepMerge(palette, customPalette) as Theme['palette'] }
}
