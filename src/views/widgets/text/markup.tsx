import { Typography, type TypographyProps } from '@mui/material'
import { type ElementType, type HTMLAttributes, type MouseEvent, useEffect, useState } from 'react'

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
  const content = useContent(html)
  if (!html) return null

  const followLink = (event: MouseEvent<HTMLElement>) => {
    onClick?.(event)
    const element = (event.target as HTMLElement).closest<HTMLElement>('[href], [_href]')
    if (!element) return
    event.preventDefault()
    onLink?.(linkOf(element))
  }
  return <Typography {...attributes} {...content} component={component} variant={variant} onClick={followLink} />
}

type Cleaner = typeof import('./clean-markup.ts').cleanMarkup
let cleaner: Cleaner | undefined

/** Most texts are plain. The cleaner is fetched with the first that holds markup, which shows once it is clean. */
function useContent(html = '') {
  const isPlain = !/<|&#?\w+;/.test(html)
  const [clean, setCleaner] = useState(() => cleaner)
  useEffect(() => {
    if (isPlain || clean) return
    import('./clean-markup.ts').then(({ cleanMarkup }) => {
      cleaner = cleanMarkup
      setCleaner(() => cleanMarkup)
    })
  }, [isPlain, clean])
  if (isPlain) return { children: html }
  if (clean) return { dangerouslySetInnerHTML: { __html: clean(html) } }
  // Nothing moves when the text comes: until then its words keep its place, unseen.
  return { children: html.replace(/<[^>]*>/g, ''), style: { visibility: 'hidden' } as const }
}

function linkOf(element: HTMLElement): MarkupLink {
  const href = element.getAttribute('href') ?? ''
  const action = element.getAttribute('_href')
  const kind = action !== null && href === '#done' ? 'done' : 'event'
  return { kind, target: action ?? href, text: element.textContent }
}
