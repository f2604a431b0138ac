import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsSmartSuggestionsView, Suggestion } from '#contracts/diagnostics'
import { ActionState, Severity } from '#shared'
import { SuggestionsSearch } from '../../diagnostics/search/suggestions-search.tsx'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { isAppleDevice, isMobileDevice } from '../../widgets/phone/user-agent.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'
import { TessalineGenericLayout } from './layouts.tsx'

type SuggestionsProps = ViewProps<DiagnosticsSmartSuggestionsView>

/** What can be done about one category, the gravest first. */
export function TessalineDiagnosticsSmartSuggestions(props: SuggestionsProps) {
  const { categories, strings, navigationButton, search, event, done } = props
  const [category] = categories
  const words = useOwnWords()
  const { classes } = useStyles()
  const { id: categoryId = '', title, description, categoryIcon: icon, suggestionArray = [] } = category ?? {}
  const captions = {
    [Severity.Critical]: strings.severity_critical,
    [Severity.Major]: strings.severity_warning,
    [Severity.Minor]: strings.severity_info,
    [Severity.Blocker]: strings.severity_critical,
  }
  if (search) return <SuggestionsSearch {...props} search={search} />
  const { caption: moreCaption } = (navigationButton?.id === 'continue' && navigationButton.strings) || {}
  const severities = [...new Set(suggestionArray.map(({ severity }) => severity))].toSorted()
  return (
    <TessalineGenericLayout
      key={navigationButton?.id}
      title={title ?? strings.suggestions_title}
      subtitle={description ?? strings.suggestions_subheader}
      headerIcon={
        icon && (icon.iconType ?? 'material') !== 'material' ? <Icon icon={{ ...icon, iconType: 'uri' }} /> : icon?.icon
      }
      buttons={[
        ...(isMobileDevice()
          ? []
          : [
              {
                caption: strings.back_button_caption || words.back,
                startIcon: 'arrow_back',
                oppositePosition: true,
                onClick: () => done(),
              },
            ]),
        ...(moreCaption ? [{ caption: moreCaption, onClick: () => event('continueButtonSelected', {}) }] : []),
      ]}
    >
      {severities.map(severity => (
        <section key={severity} className={classes.group}>
          <Typography component="h3" className={classes.severity}>
            <Markup html={captions[severity]} />
          </Typography>
          <ul className={classes.suggestions}>
            {suggestionArray
              .filter(suggestion => suggestion.severity === severity)
              .map(suggestion => (
                <SuggestionRow key={suggestion.id} {...props} suggestion={suggestion} categoryId={categoryId} />
              ))}
          </ul>
        </section>
      ))}
    </TessalineGenericLayout>
  )
}

type SuggestionRowProps = SuggestionsProps & { suggestion: Suggestion; categoryId: string }

function SuggestionRow({ suggestion, categoryId, strings, event }: SuggestionRowProps) {
  const { classes } = useStyles()
  const { id: suggestionId, icon, strings: texts, actions, isDone } = suggestion
  const offered = isDone ? [] : actions.filter(({ state }) => state !== ActionState.Hidden)
  return (
    <li className={classes.suggestion}>
      <Icon icon={icon} classesIcon={classes.icon} />
      <div className={classes.text}>
        <div className={classes.heading}>
          <Markup component="h4" className={classes.title} html={texts.title} />
          {isAppleDevice() && actions.length > 0 && <MaterialIcon icon="call_made" fontSize="small" />}
          {isAppleDevice() && isDone && <Markup className={classes.performed} html={strings.severity_performed} />}
        </div>
        <Markup component="div" variant="body2" html={texts.body} />
        {offered.length > 0 && (
          <div className={classes.actions}>
            {offered.map(({ id: actionId, state, strings: action }) => (
              <Button
                key={actionId}
                color="secondary"
                disableRipple={isAppleDevice()}
                disabled={state === ActionState.Disabled}
                onClick={() => event('suggestionAction', { suggestionId, actionId, categoryId })}
              >
                <Markup html={action?.caption} />
              </Button>
            ))}
          </div>
        )}
      </div>
    </li>
  )
}

const useStyles = makeStyles({ name: 'DiagnosticsSmartSuggestions' })(({ palette, spacing }) => ({
  group: { paddingBlock: spacing(2), '& + &': { borderTop: `1px solid ${palette.grey[400]}` } },
  severity: { fontSize: '1rem', fontWeight: 600, color: palette.text.secondary },
  suggestions: { margin: 0, padding: 0, listStyle: 'none' },
  suggestion: {
    display: 'flex',
    gap: spacing(2),
    paddingBlock: spacing(2),
    '&:not(:last-child)': { borderBottom: `1px solid ${palette.divider}` },
  },
  icon: { maxWidth: 24, color: palette.text.secondary },
  text: { flex: 1, minWidth: 0 },
  heading: { display: 'flex', gap: spacing(1) },
  title: { flex: 1, margin: 0, fontSize: '1rem', fontWeight: 600 },
  performed: { color: palette.success.main, fontSize: '0.875rem' },
  actions: { display: 'flex', flexWrap: 'wrap', justifyContent: 'flex-end', gap: spacing(1), marginTop: spacing(1) },
}))
