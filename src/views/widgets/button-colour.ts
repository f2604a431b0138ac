import type { ButtonProps } from '@mui/material'

/** The kit's button colour for the level that flows give an option. */
export function buttonColour(level: string | undefined): ButtonProps['color'] {
  if (!level) return 'secondary'
  return level === 'alternative' ? 'inherit' : (level as ButtonProps['color'])
}
