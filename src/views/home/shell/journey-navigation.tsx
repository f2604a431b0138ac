/*
 * Offers the journeys as tabs or as a bar at the bottom, two looks over the same props. Neither
 * keeps a selection: a press calls onSelect with the journey's id, and the mark moves only when
 * the parent passes a new selectedJourney. Both mark by position in the list, so the list given to
 * placeOf has to be the one that is drawn.
 */
import { BottomNavigation, BottomNavigationAction, Paper, Tab, Tabs } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { HomeJourneyTab } from '#contracts/home'
import { Icon } from '../../widgets/icons/icon.tsx'
import { isAppleDevice } from '../../widgets/phone/user-agent.ts'

interface JourneyNavigationProps {
  journeys: HomeJourneyTab[]
  selectedJourney: string | undefined
  onSelect(journeyId: string): void
}

/** Apple's phones and computers show the tabs as one control of several segments. */
const isSegmented = isAppleDevice()

/** The journeys side by side under the title. */
export function JourneyTabs({ journeys, selectedJourney, onSelect }: JourneyNavigationProps) {
  const { classes } = useStyles()
  // Both looks fill the same four slots, so the markup below needn't know which is in use. The
  // device is asked once, when the module loads, so the look doesn't change between renders.
  const looks = isSegmented
    ? {
        root: classes.iOStabsRoot,
        indicator: classes.iOStabsIndicator,
        tab: classes.iOStabRoot,
        selected: classes.iOStabSelected,
      }
    : { root: classes.tabsRoot, indicator: classes.tabsIndicator, tab: classes.tabRoot, selected: classes.tabSelected }
  // No Tab is given a value, so Tabs numbers them by position, which is what placeOf returns.
  return (
    <Tabs
      value={placeOf(selectedJourney, journeys)}
      variant="scrollable"
      scrollButtons={false}
      classes={{ root: looks.root, indicator: looks.indicator }}
    >
      {journeys.map(journey => (
        <Tab
          key={journey.id}
          label={journey.caption}
          icon={journeyIcon(journey)}
          iconPosition={isSegmented ? 'start' : 'top'}
          disableRipple={isSegmented}
          classes={{ root: looks.tab, selected: looks.selected }}
          // Also on the marked one: another journey may run over its own.
          onClick={() => onSelect(journey.id)}
        />
      ))}
    </Tabs>
  )
}

/** Journeys at the bottom of the screen, in reach of a thumb. */
export function JourneyBar({ journeys, selectedJourney, onSelect }: JourneyNavigationProps) {
  // The actions are numbered by position here too. The wide minimum width of the bar, with
  // overflow on the Paper, lets many journeys scroll sideways instead of being squeezed.
  const { classes } = useStyles()
  return (
    <Paper component="nav" square elevation={8} className={classes.bottomNavigationContainer}>
      <BottomNavigation showLabels className={classes.bottomNavigation} value={placeOf(selectedJourney, journeys)}>
        {journeys.map(journey => (
          <BottomNavigationAction
            key={journey.id}
            label={journey.caption}
            icon={journeyIcon(journey)}
            classes={{ selected: classes.selected, label: classes.label }}
            onClick={() => onSelect(journey.id)}
          />
        ))}
      </BottomNavigation>
    </Paper>
  )
}

/**
 * Falls back to the first journey when the id is undefined or not in the list. For ids a, b, c,
 * 'c' gives 2, while 'none' gives -1 from findIndex and so 0. Some tab is thus marked even when
 * the running journey isn't among them.
 */
function placeOf(journeyId: string | undefined, journeys: HomeJourneyTab[]): number {
  return Math.max(
    journeys.findIndex(({ id }) => id === journeyId),
    0,
  )
}

/**
 * An icon needs both its value and its type; with either missing the tab shows its caption alone.
 */
function journeyIcon({ icon, iconType }: HomeJourneyTab) {
  return icon && iconType ? <Icon icon={{ icon, iconType }} /> : undefined
}

/**
 * The segments share borders: each after the first drops its leading one, so that no line is
 * doubled, and only the outer corners are round. "safe center" centres them while they fit and
 * falls back to the start when they don't, as plain centring would put the first ones out of
 * reach. The doubled "&&" raises specificity, so the selected colours win over those of
 * iOStabRoot.
 */
const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, spacing }) => ({
  tabsRoot: { borderTop: `1px solid ${palette.divider}` },
  tabsIndicator: { height: 3, borderRadius: '3px 3px 0 0' },
  tabRoot: {
    flex: '1 0 auto',
    gap: spacing(0.5),
    minWidth: 72,
    maxWidth: 'none',
    minHeight: 56,
    padding: spacing(1),
    color: palette.text.secondary,
    '& + &': { borderInlineStart: `1px solid ${palette.divider}` },
  },
  tabSelected: {},
  /** More segments than fit go on beyond the edge of the screen. */
  iOStabsRoot: {
    padding: spacing(1, 0, 1.5),
    '& [role=tablist]': { justifyContent: 'safe center', width: 'max-content', minWidth: '100%', paddingInline: 16 },
  },
  iOStabsIndicator: { display: 'none' },
  iOStabRoot: {
    gap: spacing(1),
    minWidth: 140,
    minHeight: 44,
    padding: spacing(0.5, 2),
    border: `1px solid ${palette.grey[400]}`,
    color: palette.text.primary,
    '& + &': { borderInlineStart: 0 },
    '&:first-of-type': { borderRadius: '12px 0 0 12px' },
    '&:last-of-type': { borderRadius: '0 12px 12px 0' },
  },
  iOStabSelected: { '&&': { background: palette.primary.main, color: palette.primary.contrastText } },
  bottomNavigationContainer: { flexShrink: 0, overflowX: 'auto' },
  bottomNavigation: { minWidth: 'max-content', height: 'auto', minHeight: 56 },
  selected: {},
  label: {},
}))
