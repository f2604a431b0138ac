import { Typography, type TypographyProps } from '@mui/material'
import DOMPurify from 'dompurify'
import { type ElementType, type HTMLAttributes, type MouseEvent, useMemo } from 'react'

interface MarkupProps extends Omit<HTMLAttributes<HTMLElement>, 'children' | 'color'> {
  /** A configured text that may hold markup. Without one nothing is drawn. */
  html: string | undefined
  component?: ElementType
  /** Draws the text in this step of the theme's type scale. */
  variant?: TypographyProps['variant']
  /** Hears a press on a link of the text. The link itself never leads away from the app. */
  onLink?: ((link: MarkupLink) => void) | undefined
}

export interface MarkupLink {
  /** Links written with the address "#done" end the view; all others are events. */
  kind: 'done' | 'event'
  /** The address as written, or the action that a closing link carries. */
  target: string
  text: string
}

/** Draws a configured text. All markup that comes from outside the code passes here, and is cleaned on the way. */
export function Markup({ html, component = 'span', variant = 'inherit', onLink, onClick, ...attributes }: MarkupProps) {
  const clean = useMemo(() => ({ __html: html ? cleaned(html) : '' }), [html])
  if (!html) return null

  const followLink = (event: MouseEvent<HTMLElement>) => {
    onClick?.(event)
    const element = (event.target as HTMLElement).closest<HTMLElement>('[href], [_href]')
    if (!element) return
    event.preventDefault()
    onLink?.(linkOf(element))
  }
  return (
    <Typography
      {...attributes}
      component={component}
      variant={variant}
      onClick={followLink}
      // biome-ignore lint/security/noDangerouslySetInnerHtml: the one place for it, and the markup is clean
      dangerouslySetInnerHTML={clean}
    />
  )
}

function linkOf(element: HTMLElement): MarkupLink {
  const href = element.getAttribute('href') ?? ''
  const action = element.getAttribute('_href')
  const kind = action !== null && href === '#done' ? 'done' : 'event'
  return { kind, target: action ?? href, text: element.textContent }
}

/** A link that only carries an action is no link to the browser, so the keyboard reaches it by an address of its own. */
function cleaned(html: string): string {
  const markup = DOMPurify.sanitize(html, { ADD_ATTR: ['_href'], ADD_URI_SAFE_ATTR: ['_href'] })
  return markup.replace(/<a(?=[^>]* _href=)(?![^>]* href=)/g, '<a href="#event"')
}
