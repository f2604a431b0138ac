import type { Theme } from '@mui/material'

/** The strong colour on which this look lays its cards, with that of the texts on it. */
export function ground({ palette, darken }: Theme, name: 'primary' | 'success' = 'primary') {
  const { main, dark, contrastText } = palette[name]
  if (palette.mode === 'dark') return { backgroundColor: darken(main, 0.72), color: palette.common.white }
  return { backgroundColor: dark, color: contrastText }
}
