import { Typography, type TypographyProps } from '@mui/material'
import {
  type ElementType,
  type HTMLAttributes,
  type KeyboardEvent,
  type MouseEvent,
  type Ref,
  type SyntheticEvent,
  use,
  useEffect,
  useMemo,
  useState,
} from 'react'
import { loadPatiently } from '../load-patiently.ts'
import { OpenLink } from './open-link.ts'

interface MarkupProps extends Omit<HTMLAttributes<HTMLElement>, 'children' | 'color'> {
  /** A configured text that may hold markup. Without one nothing is drawn. */
  html: string | undefined
  component?: ElementType
  ref?: Ref<HTMLElement> | undefined
  /** Draws the text in this step of the theme's type scale. */
  variant?: TypographyProps['variant']
  /** Hears a press on a link of the text, which otherwise opens outside the app. The app itself always stays. */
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
  const openLink = use(OpenLink)
  if (!html) return null

  const followLink = (event: MouseEvent<HTMLElement>) => {
    onClick?.(event)
    const element = linkAt(event)
    // A view that answers a press by itself keeps the browser from doing so.
    if (!element || event.defaultPrevented) return
    event.preventDefault()
    const link = linkOf(element)
    if (onLink) onLink(link)
    else if (!link.target.startsWith('#')) openLink?.(link.target)
  }
  const handlers = { onClick: followLink, onAuxClick: stay, onKeyDown: pressByKey }
  return <Typography {...attributes} {...content} {...handlers} component={component} variant={variant} />
}

function linkAt({ target, currentTarget }: SyntheticEvent<HTMLElement>): HTMLElement | undefined {
  const link = (target as HTMLElement).closest<HTMLElement>('[role=link]')
  return link && link !== currentTarget && currentTarget.contains(link) ? link : undefined
}

/** Other buttons of a mouse would open a window of their own. */
function stay(event: MouseEvent<HTMLElement>): void {
  if (linkAt(event)) event.preventDefault()
}

/** Browsers press only anchors and buttons by key, and any element can be a link here. */
function pressByKey(event: KeyboardEvent<HTMLElement>): void {
  const link = linkAt(event)
  if (event.key === 'Enter' && link && !link.matches('a, area, button')) link.click()
}

type Cleaner = typeof import('./clean-markup.ts').cleanMarkup
let cleaner: Cleaner | undefined

/** For what is copied as soon as it is drawn: from then on every text is there at once. */
export async function loadCleaner(): Promise<void> {
  const { cleanMarkup } = await loadPatiently(() => import('./clean-markup.ts'))
  cleaner = cleanMarkup
}

/** Most texts are plain. The cleaner is fetched with the first that holds markup, which shows once it is clean. */
function useContent(html = '') {
  const isPlain = !/<|&#?\w+;/.test(html)
  const [clean, setCleaner] = useState(() => cleaner)
  useEffect(() => {
    if (isPlain || clean) return
    loadCleaner().then(() => setCleaner(() => cleaner))
  }, [isPlain, clean])
  // The same record for the same text: only then does a redraw leave its elements alone.
  return useMemo(() => {
    if (isPlain) return { children: html }
    if (clean) return { dangerouslySetInnerHTML: { __html: clean(html) } }
    // Nothing moves when the text comes: until then its words keep its place, unseen. A heading can have the focus already.
    return { children: html.replace(/<[^<>]*>/g, ''), style: { opacity: 0 } }
  }, [html, isPlain, clean])
}

function linkOf(element: HTMLElement): MarkupLink {
  const href = element.getAttribute('href') ?? ''
  const action = element.getAttribute('_href')
  const kind = action !== null && href === '#done' ? 'done' : 'event'
  return { kind, target: action ?? href, text: element.textContent }
}
