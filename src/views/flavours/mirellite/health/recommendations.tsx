/*
 * Lists what can be done for the phone, grouped by category in foldable sections. The
 * recommendations are first narrowed to the selected category, if there is one, and the groups are
 * derived from what remains. Without groups the page says that all is done, or shows only a title
 * if there is no way on either. Each group gets its own share of the recommendations, and folding
 * a group or pressing an action is reported through event.
 */
import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HealthCategory, HealthRecommendation } from '#contracts/health'
import { ButtonId, PanelExpansion } from '#shared'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../../widgets/icons/material-icon.tsx'
import { Fold } from '../../../widgets/layout/fold.tsx'
import { Page } from '../../../widgets/layout/page.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'
import type { HealthPageProps } from './health-page.ts'
import { NavigationOptionsActions } from './navigation-options-actions.tsx'

/** What the customer can do for the phone, by category. */
export function Recommendations(props: HealthPageProps & { selectedCategoryId: string | undefined }) {
  const { categories, recommendations, selectedCategoryId, strings, navigationOptions, leave } = props
  const { classes } = useStyles()
  // Without a selected category, the whole list is kept.
  const shown = selectedCategoryId
    ? recommendations.filter(({ categoryId }) => categoryId === selectedCategoryId)
    : recommendations
  // The set keeps each category once, in order of first appearance, and the empty array drops
  // recommendations without a category: battery, network, battery, none gives battery, network.
  // The order of the recommendations thus decides the order of the groups, not that of the
  // categories.
  const groups = [...new Set(shown.flatMap(({ categoryId }) => categoryId ?? []))]
  // The bare title needs all three: nothing to recommend, no option to leave by, and a caption for
  // it. If one is lacking, the page below is drawn.
  if (shown.length === 0 && navigationOptions.length === 0 && strings.no_recommendations_title) {
    return <Page title={strings.no_recommendations_title} classes={{ root: classes.main }} />
  }
  // The groups decide the layout: with some, a titled list; with none, a centred check mark and
  // label. The general title stands above the options only if Continue is the first of them, so
  // their order matters.
  return (
    <Page
      title={groups.length > 0 ? strings.recommendations_title : undefined}
      isCentred={groups.length === 0}
      classes={{ root: classes.main }}
      actions={
        navigationOptions.length > 0 && (
          <>
            {navigationOptions[0]?.id === ButtonId.Continue && (
              <Markup component="p" variant="h4" html={strings.general_recommendation_title} />
            )}
            <NavigationOptionsActions actions={navigationOptions} onChoose={leave} />
          </>
        )
      }
    >
      {groups.length > 0 ? (
        <ul className={classes.groups}>
          {groups.map(group => (
            <li key={group}>
              <Group
                {...props}
                category={categories.find(({ id }) => id === group)}
                recommendations={shown.filter(({ categoryId }) => categoryId === group)}
              />
            </li>
          ))}
        </ul>
      ) : (
        <>
          <MaterialIcon icon="check_circle" className={classes.done} />
          <Markup component="h2" variant="h2" html={strings.recommendations_all_done_label} />
        </>
      )}
    </Page>
  )
}

/**
 * The recommendations here are only this group's, since the caller sets them after spreading the
 * page's props. The category is undefined when no category has the group's id; the recommendations
 * are still listed then, under a heading without icon or text.
 */
function Group(props: HealthPageProps & { category: HealthCategory | undefined }) {
  const { category, recommendations, isOstrevite, event } = props
  const { classes } = useStyles()
  // The event carries the category's title, not its id, and an empty string when the category is
  // unknown.
  const report = (isOpen: boolean) =>
    event('recommendationsAction', {
      category: category?.title ?? '',
      action: isOpen ? PanelExpansion.Expand : PanelExpansion.Collapse,
    })
  return (
    <Fold
      startsOpen
      onToggle={report}
      title={
        <span className={classes.heading}>
          {category?.icon && (
            <span className={classes.icon} aria-hidden>
              <Icon icon={category.icon} materialProps={{ fontSize: 'inherit' }} />
            </span>
          )}
          <Markup variant="h4" html={category?.title} />
        </span>
      }
    >
      {!isOstrevite && <Markup component="p" className={classes.description} html={category?.description} />}
      <ul className={classes.recommendations}>
        {recommendations.map(recommendation => (
          <li key={recommendation.id} className={classes.recommendation}>
            <Recommendation {...recommendation} event={event} isOstrevite={isOstrevite} />
          </li>
        ))}
      </ul>
    </Fold>
  )
}

/**
 * The recommendation's own data and the two page props arrive side by side; Group sets the latter
 * last, so they win over fields of the same name.
 */
type RecommendationProps = HealthRecommendation & Pick<HealthPageProps, 'event' | 'isOstrevite'>

/**
 * One recommendation with its title, text and action buttons. A finished one keeps its text and
 * actions and gains a check mark and another colour.
 */
function Recommendation(props: RecommendationProps) {
  const { id: recommendationId, strings, actions, isDone, isOstrevite, event } = props
  const { classes } = useStyles()
  // The live region lets a screen reader announce a changed title without interrupting. A busy
  // action shows as loading, which also disables its button against a second press. The event
  // holds only the action's id for the one flavour; for the other it adds the recommendation's id,
  // and typeData only when there is some, so the key is never present but undefined.
  return (
    <>
      <Typography component="h3" variant="h5" aria-live="polite" className={isDone ? classes.isDone : undefined}>
        {isDone && <MaterialIcon icon="check_circle" />}
        <Markup html={strings.title} />
      </Typography>
      <Markup component="p" variant="body2" className={classes.body} html={strings.body} />
      <div className={classes.actions}>
        {actions.map(({ id: actionId, strings: { caption }, icon, typeData, isQuiet, isBusy = false }) => (
          <Button
            key={actionId}
            id={actionId}
            variant={isQuiet ? 'outlined' : 'contained'}
            loading={isBusy}
            startIcon={icon && <Icon icon={icon} />}
            onClick={() =>
              event(
                'userAction',
                isOstrevite ? { actionId } : { actionId, recommendationId, ...(typeData && { typeData }) },
              )
            }
          >
            <Markup html={caption} />
          </Button>
        ))}
      </div>
    </>
  )
}

/**
 * Shared by the page, its groups and the single recommendations. The divider belongs to a
 * recommendation that follows another, so three of them have two lines between them and none at
 * the edges.
 */
const useStyles = makeStyles({ name: 'Recommendations' })(({ palette, spacing }) => ({
  main: {},
  done: { color: palette.success.main, fontSize: 72 },
  groups: { display: 'grid', gap: spacing(1.5), margin: spacing(3, 0, 0), padding: 0, listStyle: 'none' },
  heading: { display: 'flex', alignItems: 'center', gap: spacing(1.5), minWidth: 0 },
  icon: {
    display: 'grid',
    placeContent: 'center',
    flex: 'none',
    width: 36,
    height: 36,
    borderRadius: '50%',
    background: palette.action.selected,
    color: palette.primary.main,
    fontSize: 20,
  },
  description: { margin: spacing(0, 0, 1), color: palette.text.secondary },
  recommendations: { margin: 0, padding: 0, listStyle: 'none' },
  recommendation: {
    padding: spacing(2, 0),
    '&:last-of-type': { paddingBottom: 0 },
    '& + &': { borderTop: `1px solid ${palette.divider}` },
  },
  isDone: { display: 'flex', alignItems: 'center', gap: spacing(1), color: palette.success.main },
  body: { margin: spacing(0.5, 0, 1.5), color: palette.text.secondary },
  actions: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), '& > *': { minHeight: 44, padding: '10px 20px' } },
}))
