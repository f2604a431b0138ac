/*
 * Shows the HTML of an article and the notes added to it, and makes both respond to presses. Links
 * leave through onLink as plain addresses, so the owner decides what opening one means. Presses on
 * the article's own picture buttons are handled here, straight on the elements, without any React
 * state. Apart from that, letReadersZoom changes the viewport of the whole document and hands back
 * the function that undoes it, which fits the shape of a React effect.
 */
import type { MouseEvent } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ContentView } from '#contracts/guides'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'

interface ArticleTextProps {
  html: string
  /**
   * Supplies the two captions that togglePicture puts on the buttons.
   */
  strings: ContentView['input']['strings']
  className?: string
  onLink(address: string): void
}

/** The text of an article, or a section of it, with its pictures. */
export function ArticleText({ html, strings, className, onLink }: ArticleTextProps) {
  const { classes, cx } = useStyles()
  return (
    <Markup
      component="article"
      html={html}
      className={cx(classes.text, className)}
      onClick={press => togglePicture(press, strings)}
      onLink={({ target }) => onLink(target)}
    />
  )
}

/**
 * The contract's externalContent without its empty case, so a caller checks that there is one and
 * then spreads it.
 */
type ArticleNoteProps = NonNullable<ContentView['input']['externalContent']> & Pick<ArticleTextProps, 'onLink'>

/** What the app itself has to add. */
export function ArticleNote({ icon, html, onLink }: ArticleNoteProps) {
  const { classes } = useStyles()
  return (
    <aside className={classes.note}>
      <Icon icon={icon} />
      <Markup component="div" html={html} onLink={({ target }) => onLink(target)} />
    </aside>
  )
}

/** Articles bring buttons of their own, each before the picture that it hides and shows. */
function togglePicture({ target }: MouseEvent<HTMLElement>, strings: ArticleTextProps['strings']): void {
  // One handler on the whole article serves its many buttons. The press may land on something
  // inside a button, so the search goes upwards from there, and presses elsewhere end on the next
  // line.
  const button = (target as HTMLElement).closest('button.qorImageToggler')
  if (!button) return
  const picture = button.nextElementSibling as HTMLElement | SVGElement | null
  // Only the inline style counts. A picture that has none yet is taken as shown, so the first
  // press sets "none" and the caption "Show the picture", and the second sets "block" and "Hide
  // the picture".
  const isHidden = picture?.style.display === 'none'
  if (picture) picture.style.display = isHidden ? 'block' : 'none'
  button.textContent = isHidden ? strings.hide_image_button : strings.show_image_button
}

/** Pictures and tables may be small. Elsewhere in the app a page keeps its size. */
export function letReadersZoom(): () => void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  // Has to be read before the next line overwrites it, or there would be nothing to go back to.
  const usual = viewport?.content ?? ''
  if (viewport) viewport.content = 'width=device-width, initial-scale=1.0, maximum-scale=10.0, user-scalable=yes'
  // Call it once the article is gone. A second letReadersZoom before that would take the wide zoom
  // for the usual setting.
  return () => {
    if (viewport) viewport.content = usual
  }
}

const useStyles = makeStyles()(({ palette, spacing, typography }) => ({
  text: {
    '& h1, & h2': { fontSize: typography.h2.fontSize, lineHeight: typography.h2.lineHeight },
    '& h3': { fontSize: typography.h3.fontSize, lineHeight: typography.h3.lineHeight },
    '& > :first-of-type': { marginTop: 0 },
    '& img, & video, & svg': { maxWidth: '100%', height: 'auto' },
    '& a': { color: palette.primary.main, overflowWrap: 'anywhere' },
    '& li + li': { marginTop: spacing(1) },
    '& .qorImageToggler': {
      display: 'block',
      minHeight: 44,
      padding: 0,
      border: 0,
      background: 'none',
      color: palette.primary.main,
      font: 'inherit',
      cursor: 'pointer',
    },
  },
  note: {
    display: 'flex',
    gap: spacing(1.5),
    marginTop: spacing(3),
    paddingTop: spacing(2),
    borderTop: `1px solid ${palette.divider}`,
  },
}))
