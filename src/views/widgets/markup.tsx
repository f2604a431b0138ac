import { Typography, type TypographyProps } from '@mui/material'
import DOMPurify from 'dompurify'
import { type ElementType, type HTMLAttributes, type MouseEvent, useMemo } from 'react'

interface MarkupProps extends Omit<HTMLAttributes<HTMLElement>, 'children' | 'color'> {
  /** A configured text that may hold markup. */
  html: string
  component?: ElementType
  /** Draws the text in this step of the theme's type scale. */
  variant?: TypographyProps['variant']
  /** Hears a press on a link of the text, which itself never leads away from the app. */
  onLink?: (link: HTMLAnchorElement) => void
}

/** Draws a configured text. All markup that comes from outside the code passes here, and is cleaned on the way. */
export function Markup({ html, component = 'span', variant = 'inherit', onLink, ...attributes }: MarkupProps) {
  const clean = useMemo(() => ({ __html: DOMPurify.sanitize(html, { ADD_ATTR: ['_href', 'data-journeyid'] }) }), [html])
  const stayHere = (event: MouseEvent) => {
    const link = (event.target as HTMLElement).closest('a')
    if (!link) return
    event.preventDefault()
    onLink?.(link)
  }
  return <Typography {...attributes} component={component} variant={variant} onClick={stayHere} dangerouslySetInnerHTML={clean} />
}
