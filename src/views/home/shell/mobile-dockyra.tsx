/*
 * Puts the home screen together from its parts: the bar with toolbar, menu and tabs, then
 * progress, the layers with the running views, and a bar at the bottom. Each render first works
 * out which menu, footer and navigation apply, and then places them. The open state of the menu
 * and the choice of a link come from useHomeScreen, while journeys are started by an event. Tabs
 * and bottom bar are two places for the same navigation, and only one of them is drawn at a time.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { MobileDockyraView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { useHomeScreen } from '../../widgets/home/use-home-screen.ts'
import { useWithPage } from '../../widgets/home/use-with-page.ts'
import { ViewLayers } from '../../widgets/home/view-layers.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { CustomFooter } from '../../widgets/layout/custom-footer.tsx'
import { pageWidths } from '../../widgets/layout/page-width.ts'
import { RoundedProgressBar } from '../../widgets/layout/rounded-progress-bar.tsx'
import { StepsBar } from '../../widgets/layout/steps-bar.tsx'
import { isAppleDevice } from '../../widgets/phone/user-agent.ts'
import { DeviceLine } from './device-line.tsx'
import { HomeMenu } from './home-menu.tsx'
import { JourneyBar, JourneyTabs } from './journey-navigation.tsx'
import { progressText } from './progress-text.ts'
import { BackButton, Toolbar } from './toolbar.tsx'

type HomeProps = ViewProps<MobileDockyraView> & {
  /** Shows how far a journey has come before it has come anywhere. */
  showsNoProgress?: boolean
}

const isApple = isAppleDevice()

/** The home screen: a bar with the ways to every journey, and below it the views of the running one. */
export function MobileDockyra(props: HomeProps) {
  const { showBackNavigationButton, showFooter, showBottomNav, overflowMenu, footer, children, event } = props
  const { classes, cx } = useStyles()
  // With both the back button and hideMenuOnBackNavigationShown set, the menu gives up its place.
  const makesWayForBack = showBackNavigationButton && overflowMenu?.hideMenuOnBackNavigationShown
  // A menu without links counts as no menu, so no button appears that would open an empty popover.
  // The hook below gets this value and not the raw overflowMenu.
  const menu = overflowMenu && overflowMenu.links.length > 0 && !makesWayForBack ? overflowMenu : undefined
  const { isMenuOpen, toggleMenu, chooseLink } = useHomeScreen(props, menu)
  const start = (journeyId: string) => event('journeySelected', { journeyId })
  // The hook stands before the "&&" because it has to run on every render; the other way round it
  // would be skipped whenever hideDeviceInfo is unset, which breaks React's rule for hooks.
  const hidesDevice = useWithPage(props.hideDeviceInfo, children) && props.hideDeviceInfo

  // One element made ready for two places, inside the menu and below the views, each with its own
  // condition.
  const customFooter = <CustomFooter {...footer} isInMenu={overflowMenu?.showFooterMenu} event={event} />
  // The props of its own must follow the spread: props.footer is the data for CustomFooter,
  // whereas HomeMenu expects something to draw under that name.
  const menuButton = menu && (
    <HomeMenu
      {...props}
      menu={menu}
      isOpen={isMenuOpen}
      onToggle={toggleMenu}
      onChoose={chooseLink}
      footer={menu.showFooterMenu && customFooter}
    />
  )
  const { journeys = [], selectedJourney } = props
  // Either false or the complete props for the tabs or the bar, so it serves both as the condition
  // and as what is spread into them. An empty list of journeys gives false.
  const navigation = !props.hideJourneyNavigation &&
    journeys.length > 0 && { journeys, selectedJourney, onSelect: start }
  // The app bar is shown unless showAppBar is exactly false, so leaving it out keeps the bar. The
  // filtered journeys come after the spread of navigation to replace the full list: of a
  // (secondary), b and c, the bottom bar gets b and c, while the tabs get all three.
  return (
    <div
      className={cx(
        classes.wrapper,
        isApple && classes.ios,
        showFooter && classes.withFooter,
        showBackNavigationButton && classes.showBackNavigationButton,
      )}
    >
      <div className={classes.mainContainer}>
        {props.showAppBar !== false && (
          <header className={cx(classes.appBar, isRestyled(props) && classes.additionalAppBarStyles)}>
            {props.logo && (
              <div className={classes.logoContainer}>
                <BackButton {...props} />
                <Icon icon={props.logo} />
              </div>
            )}
            {!props.hideToolbar && (
              <Toolbar {...props} menu={menuButton} isTitleHidden={isMenuOpen && Boolean(menu?.hideTitleOnMenuOpen)} />
            )}
            {navigation && !showBottomNav && <JourneyTabs {...navigation} />}
          </header>
        )}
        <Progress {...props} />
        <ViewLayers
          layerClassName={classes.childrenWrapper}
          above={!hidesDevice && <DeviceLine {...props.deviceInfo} />}
          below={showFooter && customFooter}
        >
          {children}
        </ViewLayers>
        {navigation && showBottomNav && (
          <JourneyBar {...navigation} journeys={journeys.filter(({ secondary }) => !secondary)} />
        )}
      </div>
    </div>
  )
}

/** Some titles give the bar a second look. */
function isRestyled({ strings, appBarTitlesForStyleOverrides: titles = [] }: HomeProps): boolean {
  // Only the strings' title is put in lower case, so the list must hold lower-case titles:
  // 'Quillor' matches an entry 'quillor', but not 'Quillor'.
  return titles.includes(strings.title.toLowerCase())
}

/** How far the running journey has come, in per cent or in steps. */
function Progress({ progress, steps, stepIndex = -1, showsNoProgress = false }: HomeProps) {
  // Per cent and steps are independent, and both can show at once. At 0 per cent the bar stays
  // away unless showsNoProgress is set. A stepIndex of 0 is the first step and does count, which
  // is why the test is against -1 and not for truth.
  const { classes } = useStyles()
  return (
    <>
      {progress && (progress.percentCompleted > 0 || showsNoProgress) && (
        <div className={classes.progressBar}>
          <RoundedProgressBar value={progress.percentCompleted} />
          <Typography variant="body2" className={classes.progressCaption}>
            {progressText(progress)}
          </Typography>
        </div>
      )}
      {steps && stepIndex !== -1 && <StepsBar steps={steps} stepIndex={stepIndex} />}
    </>
  )
}

/**
 * The wrapper scrolls and mainContainer fills it, but never shrinks below 480: in a place 400
 * high, at least 80 are left to scroll. Being absolute, the wrapper takes its size from the
 * nearest positioned element around it. The empty rules add no style but are named in the markup
 * above.
 */
const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, spacing }) => ({
  /** Fills its place: in a store that is a part of the screen. */
  wrapper: { position: 'absolute', inset: 0, overflowY: 'auto', background: palette.background.default },
  ios: {},
  withFooter: {},
  showBackNavigationButton: {},
  /** On a low screen its bars scroll away. */
  mainContainer: { display: 'flex', flexDirection: 'column', height: '100%', minHeight: 480 },
  appBar: { flexShrink: 0, borderBottom: `1px solid ${palette.divider}`, background: palette.background.paper },
  additionalAppBarStyles: {},
  logoContainer: {
    display: 'flex',
    alignItems: 'center',
    maxWidth: pageWidths.wide,
    margin: '0 auto',
    padding: spacing(1, 2, 0),
    '& img': { maxWidth: '60%', maxHeight: 40 },
  },
  progressBar: { width: '90%', margin: '0 auto', padding: spacing(1.5, 0), textAlign: 'center' },
  progressCaption: { marginTop: 7 },
  childrenWrapper: { paddingTop: spacing(1.5) },
}))
