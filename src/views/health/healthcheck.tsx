/*
 * Lays out the health check in two columns: category cards in the first, recommendations and rows
 * of control buttons in the second. It keeps no state and draws straight from its props. Presses
 * leave by two ways: `event` reports actions within the page, and `done` is called with the
 * navigation button that was chosen. Below the md breakpoint the columns stack, and printing,
 * sharing and user accounts are hidden.
 */
import { Button, IconButton } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ActionControl } from '#contracts'
import type { HealthcheckView } from '#contracts/health'
import { ActionState, ToggleValue } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { useRefreshOnReturn } from '../widgets/home/use-refresh-on-return.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { HeaderBlock } from '../widgets/layout/header-block.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { CategoryCard } from './parts/category-card.tsx'
import { Recommendation } from './parts/recommendation.tsx'
import { ScrollDrag } from './parts/scroll-drag.tsx'

/** How the phone is, all on one page: its categories, what can be done, and switches for its settings. */
export function Healthcheck(props: ViewProps<HealthcheckView>) {
  // Lists that are left out become empty, so length and map need no check further down.
  // userAccounts, print and share may stay undefined and are tested before they are drawn.
  const {
    categories,
    recommendations = [],
    controlPanel = [],
    userAccounts,
    print,
    share,
    strings,
    done,
    event,
  } = props
  const { classes } = useStyles()
  useRefreshOnReturn(() => event('refresh'))
  // Recommendations, print, share, accounts and the control panel all report through this, with
  // nothing but an id. The receiver isn't told which list a press came from, so ids should not
  // clash between them. Category cards send 'actionSelected' with a category id instead.
  const press = (actionId: string) => event('userAction', { actionId })
  // These buttons are placed twice, in the header for wide screens and in the page's actions for
  // narrow ones. The classes wideOnly and narrowOnly hide one of the two, so a change to the
  // breakpoint of one must be made to the other.
  const options = (props.navigationOptions ?? []).map(({ id, strings, icon }) => (
    <Button
      key={id}
      variant="contained"
      endIcon={icon && <Icon icon={icon} />}
      onClick={() => done({ navigationButtonSelected: { id } })}
    >
      <Markup html={strings?.caption} />
    </Button>
  ))
  const { recommendations_title: title, recommendations_all_done_label: allDone } = strings
  // `||` also passes over an empty text, which `??` would keep. With no recommendations the box is
  // headed by this text, or by the usual title if neither text is there. Without a
  // recommendations_title the box gets no heading text in either case.
  const noneTitle = strings.no_recommendations_title || allDone
  return (
    <Page width="wide" actions={options.length > 0 && options} classes={{ actions: classes.narrowOnly }}>
      <div className={classes.wideOnly}>
        <HeaderBlock title={strings.title}>{options}</HeaderBlock>
      </div>
      <div className={classes.columns}>
        <div className={classes.column}>
          {categories.map(category => (
            <CategoryCard
              key={category.id ?? category.title}
              category={category}
              onAction={() => event('actionSelected', { categoryId: category.id ?? '' })}
            />
          ))}
        </div>
        <div className={classes.column}>
          {(print || share) && (
            <div className={classes.wideOnly}>
              {[print, share].map(
                button => button && <ControlButton key={button.id} control={button} onPress={press} />,
              )}
            </div>
          )}
          <Box title={title && ((recommendations.length === 0 && noneTitle) || title)}>
            {recommendations.map(item => (
              <Recommendation
                key={item.id}
                item={item}
                toggleLabels={{ expand: strings.show_more_text, collapse: strings.show_less_text }}
                onClickEvent={press}
              />
            ))}
          </Box>
          {userAccounts && (
            <div className={classes.wideOnly}>
              <ControlRow title={strings.user_accounts_title} controls={userAccounts} onPress={press} />
            </div>
          )}
          {controlPanel.length > 0 && (
            <ControlRow title={strings.control_panel_title} controls={controlPanel} onPress={press} />
          )}
        </div>
      </div>
    </Page>
  )
}

function Box({ title, children }: { title: string | undefined; children: ReactNode }) {
  const { classes } = useStyles()
  return (
    <section className={classes.box}>
      <Markup component="h2" variant="h4" html={title} />
      {children}
    </section>
  )
}

interface ControlRowProps {
  title: string | undefined
  controls: ActionControl[]
  onPress(id: string): void
}

function ControlRow({ title, controls, onPress }: ControlRowProps) {
  return (
    <Box title={title}>
      <ScrollDrag>
        {controls.map(control => (
          <ControlButton key={control.id} control={control} onPress={onPress} />
        ))}
      </ScrollDrag>
    </Box>
  )
}

/**
 * A round trip for a sample control: 'wifi' shows its icon with 'On' below it, is read out as
 * 'Wi-Fi', counts as pressed, and calls onPress with 'wifi'. The button doesn't flip itself; it
 * changes once new props arrive.
 */
function ControlButton({ control, onPress }: { control: ActionControl; onPress(id: string): void }) {
  const { classes, cx } = useStyles()
  const { id, icon, state, strings, toggleState } = control
  const isOn = toggleState === ToggleValue.On
  // The spoken name is the description, then the caption, then the id, so the button always has a
  // source for one. The visible caption is hidden from screen readers, which would otherwise read
  // it a second time. A control without a toggleState leaves aria-pressed undefined, so it is
  // announced as a plain button and not as a toggle.
  return (
    <span className={classes.control}>
      <IconButton
        className={cx(classes.controlButton, isOn && classes.on)}
        disabled={state === ActionState.Disabled}
        aria-label={strings?.description || strings?.caption || id}
        aria-pressed={toggleState && isOn}
        onClick={() => onPress(id)}
      >
        <Icon icon={icon} />
      </IconButton>
      <Markup html={strings?.caption} variant="caption" aria-hidden />
    </span>
  )
}

/**
 * A grid item is by default no narrower than its content. minWidth 0 lifts that, so a long row of
 * controls scrolls inside its column instead of widening the page. Within the row, flex 'none'
 * keeps the controls from being squeezed.
 */
const useStyles = makeStyles({ name: 'Healthcheck' })(({ breakpoints, palette, shape, spacing }) => ({
  wideOnly: { [breakpoints.down('md')]: { display: 'none' } },
  narrowOnly: { [breakpoints.up('md')]: { display: 'none' } },
  columns: {
    display: 'grid',
    gap: spacing(2),
    [breakpoints.up('md')]: { gridTemplateColumns: '64fr 36fr', marginTop: spacing(2) },
  },
  column: { display: 'grid', alignContent: 'start', gap: spacing(1.5), minWidth: 0 },
  box: { display: 'grid', gap: spacing(1), minWidth: 0 },
  control: { display: 'inline-flex', flexDirection: 'column', alignItems: 'center', flex: 'none', minWidth: 64 },
  controlButton: { borderRadius: shape.borderRadius, background: palette.background.paper },
  on: { color: palette.primary.main, boxShadow: `0 2px 8px ${palette.action.disabled}` },
}))
