import { Typography, type TypographyProps } from '@mui/material'
import { Markup } from '#views/widgets'

/** A message as it is, or as the text with markup that it may be. */
export function MessageText({ children, ...more }: Pick<TypographyProps, 'children' | 'className' | 'id' | 'variant'>) {
  if (typeof children === 'string') return <Markup component="div" {...more} html={children} />
  return children ? (
    <Typography component="div" variant="inherit" {...more}>
      {children}
    </Typography>
  ) : null
}
