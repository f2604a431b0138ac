/*
 * Groups items under their categories and provides the pieces to show them: a section with icon,
 * title and summary, and a list of lines with results. A caller first runs byCategory, then draws
 * one CategorySection for each group, with whatever it wants as children. The pieces hold no state
 * and know nothing of what kind of item they show.
 */
import { Typography } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ViewableCategory } from '#contracts/history'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

/**
 * The least an item must have to be grouped; byCategory keeps the item's full type in its result.
 */
type OfCategory = { categoryId?: string | null | undefined }

/** The categories that the items belong to, in their own order, each with its items. */
export function byCategory<Item extends OfCategory>(
  categories: ViewableCategory[] | undefined,
  items: Item[] | null | undefined,
): { category: ViewableCategory; own: Item[] }[] {
  // The order is that of the categories, not of the items, and within a category the items keep
  // theirs. Categories without items are dropped, and so are items whose categoryId matches no
  // category. With categories a and b and items of b and c, only b comes back.
  return (categories ?? [])
    .map(category => ({ category, own: (items ?? []).filter(({ categoryId }) => categoryId === category.id) }))
    .filter(({ own }) => own.length > 0)
}

interface CategorySectionProps {
  category: ViewableCategory
  /** What there is to say about all of its items. */
  summary?: string | undefined
  children: ReactNode
}

/** A category with what was found in it. */
export function CategorySection({ category: { title, categoryIcon }, summary, children }: CategorySectionProps) {
  // Title and summary are handed to Markup as html rather than as plain children, so markup in the
  // configured texts is its concern.
  const { classes } = useStyles()
  return (
    <section className={classes.section}>
      <div className={classes.header}>
        <span className={classes.icon}>
          <Icon icon={categoryIcon} materialProps={{ fontSize: 'inherit' }} />
        </span>
        <div>
          <Typography component="h5" variant="body1" className={classes.title}>
            <Markup html={title} />
          </Typography>
          <Markup className={classes.summary} html={summary} />
        </div>
      </div>
      {children}
    </section>
  )
}

/** Lines of text with a result at their end. */
export function ResultLine({ children, result }: { children: ReactNode; result?: ReactNode }) {
  // This is a list item, so it belongs inside ResultLines, which supplies the list around it.
  // Without a result the second span is left out and the text has the whole line.
  const { classes } = useStyles()
  return (
    <li className={classes.line}>
      <span className={classes.text}>{children}</span>
      {result && <span className={classes.result}>{result}</span>}
    </li>
  )
}

/**
 * The bullets are removed by style only; the lines remain a real list in the document.
 */
export function ResultLines({ children }: { children: ReactNode }) {
  const { classes } = useStyles()
  return <ul className={classes.lines}>{children}</ul>
}

/**
 * The "& + &" rules match only direct neighbours, so the first section has no margin above and the
 * first line no divider. An icon span that stays empty is hidden, because it would otherwise still
 * take up the header's gap. In a line, the text asks for 120px and the result wraps beneath it
 * when both don't fit.
 */
const useStyles = makeStyles()(({ palette, spacing, typography }) => ({
  section: { '& + &': { marginTop: spacing(3) } },
  header: { display: 'flex', alignItems: 'center', gap: spacing(1.5), marginBottom: spacing(0.5) },
  icon: {
    display: 'flex',
    color: palette.primary.main,
    fontSize: 28,
    '& img': { width: 28, height: 28 },
    '&:empty': { display: 'none' },
  },
  title: { fontWeight: typography.fontWeightBold },
  summary: { color: palette.text.secondary },
  lines: { margin: 0, padding: 0, listStyle: 'none' },
  line: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing(0.5, 2),
    padding: spacing(1.25, 0),
    '& + &': { borderTop: `1px solid ${palette.divider}` },
  },
  text: { flex: '1 1 120px', minWidth: 0, overflowWrap: 'anywhere' },
  result: { display: 'inline-flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0.5, 1.5) },
}))
