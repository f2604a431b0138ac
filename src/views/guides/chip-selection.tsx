/*
 * Offers a choice of chips and reports the one pressed. Every way on, whether chip, search link or
 * action below, ends in choose, which closes the view through done with a single string. That
 * string is an id for ordinary chips and actions, and the search mode for the rest, so the
 * receiver has to tell the two kinds apart.
 */
import { Button, Link } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { Chip, ChipSelectionView } from '#contracts/guides'
import { SearchMode } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** What the trouble is about, with ways on for whoever finds it nowhere. */
export function ChipSelection({ strings, chips, actions, gridView = false, done }: ViewProps<ChipSelectionView>) {
  const { classes, cx } = useStyles()
  const choose = (optionSelected: string) => done({ optionSelected })
  // An ordinary chip answers with its id, so "Battery" gives { optionSelected: 'Battery' }, while
  // a search chip answers with its type and its id is used just as a key. In the grid ordinary
  // chips lose their icons and search chips keep theirs. For an ordinary chip cx receives true,
  // which adds no class.
  const draw = ({ id, caption, icon, type }: Chip) => (
    <Button
      variant="outlined"
      className={cx(classes.chip, type === SearchMode.Normal || classes.searchChip)}
      startIcon={icon && !(gridView && type === SearchMode.Normal) && <Icon icon={icon} />}
      onClick={() => choose(type === SearchMode.Normal ? id : type)}
    >
      {caption}
    </Button>
  )
  // Chips of type Search are taken out of the list and follow it as links, wherever they stood
  // among the others. Without links in actions its description is not shown either.
  return (
    <Page
      title={strings.title}
      subtitle={strings.subtitle}
      classes={{ root: classes.root, title: classes.title }}
      actions={
        actions.links.length > 0 && (
          <>
            <Markup component="p" html={actions.description} />
            {actions.links.map(({ id, caption, variant, icon }) => (
              <Button
                key={id}
                variant={variant as 'outlined' | undefined}
                endIcon={icon && <Icon icon={icon} />}
                onClick={() => choose(id)}
              >
                {caption}
              </Button>
            ))}
          </>
        )
      }
    >
      <ul className={cx(classes.chips, gridView && classes.grid)}>
        {chips
          .filter(({ type }) => type !== SearchMode.Search)
          .map(chip => (
            <li key={chip.id}>{draw(chip)}</li>
          ))}
      </ul>
      {chips
        .filter(({ type }) => type === SearchMode.Search)
        .map(({ id, caption, icon, type }) => (
          <Link key={id} component="button" variant="body1" className={classes.search} onClick={() => choose(type)}>
            {caption}
            <Icon icon={icon} />
          </Link>
        ))}
    </Page>
  )
}

/**
 * The grid's rule for buttons is more specific than the chip's own class, so "auto" wins over the
 * full width. The radius is half the least height, which gives a chip with one line of text round
 * ends. A span within the title's span takes the main colour, as "Battery" does in the sample
 * issues.
 */
const useStyles = makeStyles({ name: 'ChipSelection' })(({ palette, spacing, typography }) => ({
  root: {},
  title: { '& span span': { color: palette.primary.main } },
  chips: { display: 'grid', gap: spacing(1.5), margin: spacing(3, 0, 1), padding: 0, listStyle: 'none' },
  grid: { display: 'flex', flexWrap: 'wrap', '& button': { width: 'auto' } },
  chip: {
    justifyContent: 'flex-start',
    width: '100%',
    minHeight: 48,
    padding: spacing(1, 2.5),
    borderWidth: 2,
    borderRadius: 24,
    background: palette.background.paper,
    fontWeight: typography.fontWeightBold,
    textAlign: 'start',
  },
  searchChip: {},
  search: {
    display: 'flex',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing(1),
    minHeight: 44,
  },
}))
