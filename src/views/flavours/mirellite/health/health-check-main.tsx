/*
 * Shows the start page of the health check: a grid with a tile for each category, and actions once
 * all of them are updated. The severities of the categories are gathered into one verdict, which
 * decides between going home and continuing with a button to the recommendations. A tile shows a
 * spinner until its category is updated, then its severity if there is one. Pressing a tile opens
 * that category's page through renderView, while a navigation option ends in leave.
 */
import { Button, ButtonBase, CircularProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HealthCategory } from '#contracts/health'
import { ButtonId, HealthcheckViewPart, Severity } from '#shared'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../../widgets/icons/material-icon.tsx'
import { Page } from '../../../widgets/layout/page.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'
import { categorySeverity } from './category-severity.ts'
import type { HealthPageProps } from './health-page.ts'
import { NavigationOptionsActions } from './navigation-options-actions.tsx'
import { SeverityIndicator } from './severity-indicator.tsx'

/** How the phone is, a tile for each category, and the way on that suits it. */
export function HealthCheckMain(props: HealthPageProps) {
  const { categories, strings, navigationOptions, renderView, leave } = props
  const { classes } = useStyles()
  // No actions are shown while even one category is outstanding, as its values could still change
  // the verdict.
  const isKnown = categories.every(({ isUpdated }) => isUpdated)
  // The empty array makes flatMap drop categories without a severity, so they do not count against
  // the phone: minor, undefined, minor is still good, while minor, undefined, major is not.
  const severities = categories.flatMap(category => categorySeverity(category, strings) ?? [])
  // With no severities at all this holds too, since every is true of an empty list.
  const isGood = severities.every(({ severity }) => severity === Severity.Minor)
  const optionId = isGood ? ButtonId.BackHome : ButtonId.Continue
  // Filtering gives an empty list when the wanted option is not offered, and then no navigation
  // button is drawn.
  const options = navigationOptions.filter(({ id }) => id === optionId)
  // Null view data names no category, so the recommendations of all of them are shown.
  const showRecommendations = () => renderView({ view: HealthcheckViewPart.Recommendation, viewData: null })
  return (
    <Page
      title={strings.categories_title}
      classes={{ root: classes.main }}
      actions={
        isKnown && (
          <>
            {!isGood && (
              <Button variant="contained" onClick={showRecommendations}>
                {strings.recommendation_button_caption}
              </Button>
            )}
            <NavigationOptionsActions actions={options} onChoose={leave} />
          </>
        )
      }
    >
      <ul
        className={classes.categories}
        aria-label={`${strings.healthcheck_main_category_wrapper_aria_label} ${categories.length}`}
      >
        {categories.map(category => (
          <li key={category.id ?? category.title} className={classes.category}>
            <CategoryTile {...props} category={category} />
          </li>
        ))}
      </ul>
    </Page>
  )
}

/**
 * One category as a single large button. Its severity is worked out here again from its own
 * panels, independent of the verdict on the whole page.
 */
function CategoryTile({ category, strings, event, renderView }: HealthPageProps & { category: HealthCategory }) {
  const { classes } = useTileStyles()
  const { id, icon, title, isUpdated } = category
  const severity = categorySeverity(category, strings)
  // The event is sent before the page changes. A category without an id is logged with an empty
  // string and opened with null view data.
  const open = () => {
    event('logInfo', { type: 'category_snapshot_start', data: { category: id ?? '' } })
    renderView({ view: HealthcheckViewPart.CategoryInfo, viewData: id ? { id } : null })
  }
  // The tile is only marked as busy, not disabled, so it can be opened while its category is still
  // being updated. An updated category without values leaves the state line empty.
  return (
    <ButtonBase className={classes.tile} aria-busy={!isUpdated} onClick={open}>
      <span className={classes.icon}>
        <Icon icon={icon} materialProps={{ fontSize: 'inherit' }} />
      </span>
      <Markup variant="h4" className={classes.title} html={title} />
      <span className={classes.state}>
        {isUpdated ? severity && <SeverityIndicator {...severity} /> : <CircularProgress size={22} aria-hidden />}
      </span>
      {strings.category_tile_get_all_insights_caption && (
        <span className={classes.insights}>
          <Markup html={strings.category_tile_get_all_insights_caption} />
          <MaterialIcon icon="keyboard_arrow_right" fontSize="inherit" />
        </span>
      )}
    </ButtonBase>
  )
}

/**
 * Columns are at least 9em or 140px wide, whichever is more: 144px at a 16px font, 140px at 15px.
 * The grid on each item stretches its tile to the full height of the row, so neighbours match.
 */
const useStyles = makeStyles({ name: 'HealthCheckMain' })(({ spacing }) => ({
  main: {},
  categories: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fill, minmax(min(100%, max(9em, 140px)), 1fr))',
    gap: spacing(1.5),
    margin: spacing(3, 0, 0),
    padding: 0,
    listStyle: 'none',
  },
  category: { display: 'grid' },
}))

/**
 * The hover colour is laid on as a gradient of one colour, because a background image is painted
 * over the background colour; a translucent hover thus tints the paper colour and does not replace
 * it. The automatic top margin pushes the insights line to the bottom of the stretched tile.
 */
const useTileStyles = makeStyles({ name: 'CategoryTile' })(({ palette, shape, spacing, typography }) => ({
  tile: {
    flexDirection: 'column',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    gap: spacing(1),
    minWidth: 0,
    padding: spacing(2),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    font: 'inherit',
    textAlign: 'start',
    '&:hover': { backgroundImage: `linear-gradient(${palette.action.hover}, ${palette.action.hover})` },
  },
  icon: {
    display: 'grid',
    placeContent: 'center',
    width: 44,
    height: 44,
    borderRadius: '50%',
    background: palette.action.selected,
    color: palette.primary.main,
    fontSize: 24,
  },
  title: { maxWidth: '100%', overflowWrap: 'anywhere' },
  /** As high as what will stand there. */
  state: { display: 'flex', alignItems: 'center', minHeight: '1.75em' },
  insights: {
    display: 'flex',
    alignItems: 'center',
    marginTop: 'auto',
    color: palette.primary.main,
    fontSize: typography.body2.fontSize,
    fontWeight: 600,
    '& > :last-child': { fontSize: '1.4em' },
  },
}))
