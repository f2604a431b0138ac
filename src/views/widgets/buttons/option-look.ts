import type { ButtonProps } from '@mui/material'
import type { PromptOption } from '#contracts/prompts'

/** How a question's button looks for the level that a flow gives its option. */
export function optionLook({ level, variant }: Pick<PromptOption, 'level' | 'variant'>): {
  variant: 'contained' | 'text'
  color: ButtonProps['color']
} {
  const isFilled = variant == null ? level === 'primary' || level === 'secondary' : Boolean(variant)
  return { variant: isFilled ? 'contained' : 'text', color: level === 'secondary' ? 'secondary' : 'primary' }
}

/** The colour that a level stands for where every option's button is filled. */
export function levelColour(level: string): ButtonProps['color'] {
  return level === 'alternative' ? 'inherit' : (level as ButtonProps['color'])
}
