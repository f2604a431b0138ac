/*
 * Shows one category in detail: a header with its severity label, its panels, and the actions that
 * suit its state. The severity worked out from the panels picks the actions: ways out when it is
 * minor, otherwise a button to the recommendations beside Continue. The navigation options end in
 * leave, while the recommendations open through renderView and so stay within the health check.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { NavigationOption } from '#contracts/health'
import { ButtonId, HealthcheckViewPart, Severity } from '#shared'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { Page } from '../../../widgets/layout/page.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'
import { categorySeverity } from './category-severity.ts'
import { GaugesComponents } from './gauges-components.tsx'
import type { HealthPageProps } from './health-page.ts'
import { NavigationOptionsActions } from './navigation-options-actions.tsx'
import { SeverityIndicator } from './severity-indicator.tsx'

/** All that is known of one category. */
export function CategoryInfo(props: HealthPageProps & { categoryId: string | undefined }) {
  const { categories, categoryId, strings, icons, isOstrevite, navigationOptions, event, renderView, leave } = props
  const { classes } = useStyles()
  const category = categories.find(({ id }) => id === categoryId)
  // A category may itself lack an id, and a lookup with undefined would match it, so categoryId is
  // checked as well. Either miss gives an empty page.
  if (!category || !categoryId) return <Page />

  const { icon, title, panels } = category
  const severity = categorySeverity(category, strings)
  // An undefined severity is not good here, so a category without values is offered the
  // recommendations.
  const isGood = severity?.severity === Severity.Minor
  // Copies the option when a variant is given, leaving the shared entry unchanged. An option that
  // is not offered stays undefined, and NavigationOptionsActions skips it.
  const option = (optionId: string, variant?: NavigationOption['variant']) => {
    const found = navigationOptions.find(({ id }) => id === optionId)
    return found && variant ? { ...found, variant } : found
  }
  // Beside a contained Continue, BackHome becomes a plain text button. On its own it keeps the
  // variant it came with.
  const more = isOstrevite ? undefined : option(ButtonId.Continue, 'contained')
  const goodOptions = more ? [more, option(ButtonId.BackHome, 'text')] : [option(ButtonId.BackHome)]
  const showRecommendations = () => {
    event('logInfo', { type: 'category_snapshot_recommendation', data: { category: categoryId } })
    // Null makes the next page list the recommendations of all categories; an id narrows them to
    // this one.
    const viewData = isOstrevite ? null : { id: categoryId }
    renderView({ view: HealthcheckViewPart.Recommendation, viewData })
  }
  return (
    <Page
      classes={{ root: classes.main }}
      actions={
        isGood ? (
          <>
            {more && <Markup component="p" variant="h4" html={strings.general_recommendation_title} />}
            <NavigationOptionsActions actions={goodOptions} onChoose={leave} />
          </>
        ) : (
          <>
            <Button variant="contained" onClick={showRecommendations}>
              {strings.recommendation_button_caption}
            </Button>
            <NavigationOptionsActions actions={[option(ButtonId.Continue)]} onChoose={leave} />
          </>
        )
      }
    >
      <header className={classes.header}>
        <Icon icon={icon} classesIcon={classes.icon} materialProps={{ fontSize: 'inherit' }} />
        <Markup component="h2" variant="h1" className={classes.title} html={title} />
        {severity && <SeverityIndicator {...severity} />}
      </header>
      <GaugesComponents panels={panels} icons={icons} categoryTitle={title} strings={strings} />
    </Page>
  )
}

const useStyles = makeStyles({ name: 'CategoryInfo' })(({ palette, spacing }) => ({
  main: {},
  header: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1, 1.5) },
  icon: { flex: 'none', maxWidth: 32, maxHeight: 32, color: palette.primary.main, fontSize: 32 },
  title: { overflowWrap: 'anywhere' },
}))
