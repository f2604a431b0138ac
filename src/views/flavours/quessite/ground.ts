import type { Theme } from '@mui/material'

/** The strong colour on which this look lays its cards, with that of the texts on it. */
export function ground({ palette, darken }: Theme, name: 'primary' | 'success' = 'primary') {
  const { dark, contrastText } = palette[name]
  if (palette.mode === 'dark') return { backgroundColor: darken(dark, 0.65), color: palette.common.white }
  return { backgroundColor: dark, color: contrastText }
}
