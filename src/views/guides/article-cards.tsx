/*
 * Draws guide articles as cards, either one at a time or in sideways rows with a heading for each
 * category. Categories lays out the sections and passes its onArticleClicked on unchanged to the
 * cards, so a press on a card travels from the button in Article straight to the owner of the page
 * as an article id. The "view all" button reports the id of the category instead. Nothing is kept
 * between renders here, and both components take their look from the one useStyles at the end.
 */
import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ArticleCard, CategoryCard } from '#contracts/guides'
import { Icon } from '../widgets/icons/icon.tsx'
import { pageMargin } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'

interface ArticleProps {
  article: ArticleCard
  /**
   * Gets the id of the article, not that of the category it may name.
   */
  onArticleClicked(id: string): void
}

/** An article to open. The card can be pressed anywhere. */
export function Article({ article, onArticleClicked }: ArticleProps) {
  // The category line is left out when an article has none, as with cards that already stand under
  // their category's heading.
  const { id, title, description, category, action } = article
  const { classes } = useStyles()
  // The card is a list item, so whoever draws it has to supply the list around it. The button's
  // label joins caption and title, for example "Open guide Find out what drains it", because a
  // screen reader would otherwise meet the same caption on card after card. A missing title counts
  // as empty text there.
  return (
    <li className={classes.article}>
      {category && (
        <span className={classes.ofCategory}>
          <Icon icon={category.icon} />
          <Markup html={category.caption} />
        </span>
      )}
      <Markup component="h4" variant="subtitle1" className={classes.articleTitle} html={title} />
      <Markup component="p" variant="body2" className={classes.description} html={description} />
      <Button
        className={classes.open}
        startIcon={action.icon && <Icon icon={action.icon} />}
        aria-label={`${action.strings.caption} ${title ?? ''}`}
        onClick={() => onArticleClicked(id)}
      >
        {action.strings.caption}
      </Button>
    </li>
  )
}

interface CategoriesProps {
  categories: CategoryCard[]
  /**
   * Gets the id of the category, while onArticleClicked below gets that of an article.
   */
  onViewAllClicked(id: string): void
  onArticleClicked(id: string): void
}

/** A row of articles for each category, which moves sideways. */
export function Categories({ categories, onViewAllClicked, onArticleClicked }: CategoriesProps) {
  const { classes } = useStyles()
  // The result is a bare array of sections with no element around them, so the category ids serve
  // as keys and must differ. Without a showAllString the header has no button. A category with no
  // articles still gets its header, above an empty row.
  return categories.map(({ id, title, icon, showAllString, articles }) => (
    <section key={id} className={classes.category}>
      <header className={classes.header}>
        <Icon icon={icon} classesIcon={classes.categoryIcon} />
        <Typography component="h3" variant="h4" className={classes.categoryTitle}>
          {title}
        </Typography>
        {showAllString && (
          <Button
            aria-label={`${showAllString} ${title}`}
            endIcon={<Icon icon={{ icon: 'chevron_right' }} />}
            onClick={() => onViewAllClicked(id)}
          >
            {showAllString}
          </Button>
        )}
      </header>
      <ul className={classes.row}>
        {articles.map(article => (
          <Article key={article.id} article={article} onArticleClicked={onArticleClicked} />
        ))}
      </ul>
    </section>
  ))
}

/**
 * The card is "relative" and its button "static", so the button's absolute ::after measures itself
 * against the card and takes presses anywhere on it. If the button were positioned, that area
 * would shrink to the button. In a row, a column is 272px or 80% of the width, whichever is less:
 * at 320px it is 256px, which leaves 64px for the gap and the edge of the next card. The row's
 * negative margin and its equal padding cancel out, so the first card still lines up with the
 * page, and scrollPaddingInline keeps that line when scrolling snaps.
 */
const useStyles = makeStyles({ name: 'Article' })(({ palette, shape, spacing, typography }) => ({
  article: {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-start',
    gap: spacing(0.5),
    padding: spacing(2, 2, 1),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    listStyle: 'none',
  },
  ofCategory: { display: 'flex', alignItems: 'center', gap: spacing(1), color: palette.text.secondary },
  articleTitle: { fontWeight: typography.fontWeightBold },
  description: {
    display: '-webkit-box',
    overflow: 'hidden',
    WebkitBoxOrient: 'vertical',
    WebkitLineClamp: 3,
    textOverflow: 'ellipsis',
    color: palette.text.secondary,
  },
  /** Its own area covers the card. */
  open: {
    position: 'static',
    minHeight: 44,
    margin: 'auto 0 0 -8px',
    padding: spacing(1),
    '&, &:hover': { background: 'none' },
    '&::after': { content: "''", position: 'absolute', inset: 0, borderRadius: shape.borderRadius },
  },
  category: { marginTop: spacing(3) },
  header: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0, 1), minHeight: 44 },
  categoryIcon: { color: palette.primary.main },
  categoryTitle: { flex: 1, minWidth: 'min-content', overflowWrap: 'break-word' },
  /** It goes on to the edge of the screen. */
  row: {
    display: 'grid',
    gridAutoFlow: 'column',
    gridAutoColumns: 'min(272px, 80%)',
    gap: spacing(1.5),
    margin: `${spacing(1)} calc(-1 * ${pageMargin('wide')}) 0`,
    padding: `4px ${pageMargin('wide')}`,
    overflowX: 'auto',
    scrollbarWidth: 'none',
    scrollSnapType: 'x proximity',
    scrollPaddingInline: pageMargin('wide'),
    '& > li': { scrollSnapAlign: 'start' },
  },
}))
