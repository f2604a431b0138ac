/*
 * Lays out the home screen as a column: toolbar, progress, the layers with the open views, and the
 * journeys at the bottom. It keeps no journey state of its own: choices go out as events or
 * through `done`, and the selected journey comes in as a prop. The menu is first reduced by
 * `plainMenu`, and that one result feeds both the hook that opens and closes it and the component
 * that draws it. Colours start from `ground` on the wrapper, which the head inherits and the area
 * of the open views sets anew.
 */
import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { MobileDockyraView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { DeviceLine } from '../../home/shell/device-line.tsx'
import { HomeMenu } from '../../home/shell/home-menu.tsx'
import { JourneyBar } from '../../home/shell/journey-navigation.tsx'
import { progressText } from '../../home/shell/progress-text.ts'
import { Toolbar } from '../../home/shell/toolbar.tsx'
import { CloseButton } from '../../widgets/buttons/close-button.tsx'
import { useHomeScreen } from '../../widgets/home/use-home-screen.ts'
import { useWithPage } from '../../widgets/home/use-with-page.ts'
import { ViewLayers } from '../../widgets/home/view-layers.tsx'
import { CustomFooter } from '../../widgets/layout/custom-footer.tsx'
import { RoundedProgressBar } from '../../widgets/layout/rounded-progress-bar.tsx'
import { isAppleDevice } from '../../widgets/phone/user-agent.ts'
import { ground } from './ground.ts'

type HomeProps = ViewProps<MobileDockyraView> & {
  /** The theme's picture behind the bar and the phone's name. */
  backgroundImageUri?: string
}

/**
 * Read once when the module loads, as the device does not change while the page is open.
 */
const isApple = isAppleDevice()

/** The home screen: a strong head that names the phone, the running journey, and the journeys within reach of a thumb. */
export function QuessiteMobileDockyra(props: HomeProps) {
  const { backgroundImageUri: picture, closeButton, footer, journeys = [], progress, children, done, event } = props
  const { classes, cx } = useStyles()
  // Undefined where there is nothing to list; the hook is still called then, but no menu button is
  // drawn.
  const menu = plainMenu(props)
  const { isMenuOpen, toggleMenu, chooseLink } = useHomeScreen(props, menu)
  const start = (journeyId: string) => event('journeySelected', { journeyId })
  // The hook stands before the `&&` because React needs it called on every render. Its result
  // counts only while `hideDeviceInfo` is set.
  const hidesDevice = useWithPage(props.hideDeviceInfo, children) && props.hideDeviceInfo
  const menuButton = menu && (
    <HomeMenu {...props} menu={menu} isOpen={isMenuOpen} onToggle={toggleMenu} onChoose={chooseLink} footer={null} />
  )
  // `JSON.stringify` puts the picture's address in quotes and escapes those inside it, so that a
  // bracket, as in `a(1).png`, does not end the `url()`. In the toolbar the props are spread
  // first, so that the settings after them win. The app bar shows unless `showAppBar` is exactly
  // false, whereas the footer needs `showFooter` to be set.
  return (
    <div
      className={cx(
        classes.wrapper,
        isApple && classes.ios,
        props.showFooter && classes.withFooter,
        picture && classes.backgroundUri,
      )}
      style={picture ? { backgroundImage: `url(${JSON.stringify(picture)})` } : undefined}
    >
      {props.showAppBar !== false && (
        <header className={classes.appBar}>
          <Toolbar
            {...props}
            logo={undefined}
            homeButton={{}}
            addClickableTitle={false}
            isTitleHidden={false}
            menu={
              <>
                {menuButton}
                {closeButton?.show && (
                  <CloseButton icon={closeButton.button.icon} onClick={() => done({ closeClicked: true })} />
                )}
              </>
            }
          />
        </header>
      )}
      {progress && (
        <div className={classes.progress}>
          <RoundedProgressBar value={progress.percentCompleted} className={classes.progressBar} />
          <Typography variant="body2">{progressText(progress)}</Typography>
        </div>
      )}
      <ViewLayers
        layerClassName={classes.childrenWrapper}
        above={
          !hidesDevice && (
            <div className={cx(classes.deviceInfo, !progress && classes.spacious, picture && classes.pictured)}>
              <DeviceLine {...props.deviceInfo} />
            </div>
          )
        }
        below={props.showFooter && <CustomFooter {...footer} event={event} />}
      >
        {children}
      </ViewLayers>
      {!props.hideJourneyNavigation && journeys.length > 0 && (
        <JourneyBar journeys={journeys} selectedJourney={props.selectedJourney} onSelect={start} />
      )}
    </div>
  )
}

/** The links alone, one below the other, whatever else other looks do with the menu. */
function plainMenu({ overflowMenu }: HomeProps) {
  // A menu without `show` counts as shown; only an explicit false or an empty list of links takes
  // it away.
  if (!overflowMenu || overflowMenu.show === false || overflowMenu.links.length === 0) return undefined
  const { menuIcon, links } = overflowMenu
  // Taking the two keys out by name leaves the rest in `link`, a new object, so the links in the
  // props stay as they were.
  return { menuIcon, links: links.map(({ categoryId: _group, hasToggle: _toggle, ...link }) => link) }
}

const useStyles = makeStyles({ name: 'MobileDockyra' })(theme => {
  const { palette, alpha, spacing, typography } = theme
  // Both circles of the moon use this tint, so where the smaller lies on the larger it looks
  // brighter.
  const glow = alpha(palette.common.white, 0.08)
  // In `spacious` the room grows with the height of the screen: 600px gives 0, 700px gives 60px,
  // and from 740px on it stays at 100px. Each circle fades out within one pixel, which smooths its
  // edge. `pictured` has to come after `spacious` in `cx`, or the moon would cover the theme's
  // picture. `childrenWrapper` sets its own text colour, since the one inherited from the wrapper
  // is meant for the strong ground.
  return {
    /** As high as its place. On a low screen its bars scroll away. */
    wrapper: {
      ...ground(theme),
      position: 'absolute',
      inset: 0,
      display: 'flex',
      flexDirection: 'column',
      minHeight: 480,
    },
    ios: {},
    withFooter: {},
    backgroundUri: { backgroundSize: 'cover', backgroundPosition: 'top' },
    appBar: {
      flexShrink: 0,
      '& button': { color: 'inherit' },
      '& h1': { fontSize: typography.h3.fontSize, fontWeight: 400 },
    },
    progress: { flexShrink: 0, width: '78%', margin: '0 auto', padding: spacing(0.5, 0, 1), textAlign: 'center' },
    progressBar: {
      marginBottom: spacing(0.5),
      backgroundColor: alpha(palette.common.white, 0.3),
      '& > *': { backgroundColor: palette.common.white },
    },
    deviceInfo: {
      '& > div': { background: alpha(palette.common.white, 0.1) },
      '& p': { color: 'inherit' },
      '& p:first-of-type': { fontSize: typography.h3.fontSize, fontWeight: 600 },
    },
    /** Room for the theme's picture, or else for a rising moon, on screens that have it. */
    spacious: {
      paddingTop: 'clamp(0px, 100dvh - 640px, 100px)',
      backgroundImage: [72, 128]
        .map(radius => `radial-gradient(circle at 84% 100%, ${glow} ${radius}px, transparent ${radius + 1}px)`)
        .join(),
    },
    pictured: { backgroundImage: 'none' },
    childrenWrapper: {
      paddingTop: spacing(1.5),
      background: palette.background.default,
      color: palette.text.primary,
    },
  }
})
