import { IconButton } from '@mui/material'
import type { ComponentType } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { MobileDockyraView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { usePressBack } from '../../widgets/home/back-capture.ts'
import { useHomeScreen } from '../../widgets/home/use-home-screen.ts'
import { useWithPage } from '../../widgets/home/use-with-page.ts'
import { ViewLayers } from '../../widgets/home/view-layers.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { LateFooter } from '../../widgets/layout/late-footer.tsx'
import { pageMargin, pageWidths } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { DeviceInfoPanel, type DeviceInfoPanelProps } from './device-info-panel.tsx'
import { MenuButton, MenuPage } from './overflow-menu.tsx'
import { RootAriaHiddenGuard } from './root-aria-hidden-guard.ts'

type HomeShellProps = ViewProps<MobileDockyraView> & {
  /** Another flavour's device panel. */
  Panel?: ComponentType<DeviceInfoPanelProps>
}

/** The home screen: the app bar, the phone's status, and below it the views of the running journey. */
export function MirelliteMobileDockyra(props: HomeShellProps) {
  const { strings, children, event, showBackNavigationButton = false, footer = {}, Panel = DeviceInfoPanel } = props
  const { classes, cx } = useStyles()
  const menu = props.overflowMenu?.show && props.overflowMenu.links.length > 0 ? props.overflowMenu : undefined
  const { isMenuOpen, toggleMenu, chooseLink } = useHomeScreen(props, menu)
  const menuButton = menu && !(showBackNavigationButton && menu.hideMenuOnBackNavigationShown) && (
    <MenuButton menu={menu} isOpen={isMenuOpen} onToggle={toggleMenu} />
  )
  const customFooter = <LateFooter {...footer} isInMenu={menu?.showFooterMenu} event={event} />
  const hidesPanel = useWithPage(props.hideDeviceInfo, children) && props.hideDeviceInfo
  const expandsPanel = useWithPage(props.expandDeviceInfoPanelAccordion, children)
  const panel = props.showAppBar && !hidesPanel && (
    <div className={classes.panel}>
      <Panel
        deviceInfo={props.deviceInfo}
        devicePanelOptions={props.devicePanelOptions}
        expandDeviceInfoPanelAccordion={expandsPanel}
        deviceHubAction={(action, actionId) => event('deviceHubAction', { action, actionId })}
        journeySelected={journeyId => event('journeySelected', { journeyId })}
      />
    </div>
  )
  return (
    <div className={classes.wrapper}>
      <RootAriaHiddenGuard />
      <div className={classes.mainContainer} inert={isMenuOpen}>
        {props.showAppBar && (
          <header className={classes.appBar}>
            <div className={classes.topBar}>
              {showBackNavigationButton && <BackButton {...props} />}
              {menuButton}
              <Markup component="h1" variant="h3" className={classes.title} html={strings.title} />
            </div>
          </header>
        )}
        <ViewLayers
          layerClassName={classes.childrenWrapper}
          above={panel}
          below={props.showAppBar && props.showFooter && customFooter}
        >
          {children}
        </ViewLayers>
      </div>
      {menu && isMenuOpen && (
        <MenuPage
          menu={menu}
          title={strings.title}
          titleBar={
            <div className={cx(classes.appBar, classes.menuBar)}>
              <div className={classes.topBar}>
                {menuButton}
                <Markup component="p" variant="h3" className={classes.title} html={strings.title} />
              </div>
            </div>
          }
          footer={(props.showFooter || menu.showFooterMenu) && customFooter}
          onChoose={chooseLink}
          onClose={toggleMenu}
        />
      )}
    </div>
  )
}

function BackButton({ backNavigationButtonIcon, whiteBackNavigationButton, event }: HomeShellProps) {
  const { classes, cx } = useStyles()
  return (
    <IconButton
      id="mobileDockyra-back-btn"
      className={cx(classes.backNavigationButton, whiteBackNavigationButton && classes.white)}
      aria-label="back"
      onClick={usePressBack(() => event('back'))}
    >
      <Icon icon={backNavigationButtonIcon ?? { icon: 'arrow_back' }} materialProps={{ fontSize: 'inherit' }} />
    </IconButton>
  )
}

const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, spacing, typography }) => ({
  /** Not fixed: that would hold the questions inside it below those outside. */
  wrapper: { position: 'absolute', inset: 0, background: palette.background.default },
  mainContainer: { display: 'flex', flexDirection: 'column', height: '100%' },
  appBar: { width: '100%', maxWidth: pageWidths.wide, margin: '0 auto', padding: spacing(0, 2) },
  menuBar: { position: 'sticky', top: 0, zIndex: 1, background: 'inherit' },
  topBar: {
    display: 'flex',
    alignItems: 'center',
    flexShrink: 0,
    gap: spacing(0.5),
    minHeight: 56,
    marginInline: spacing(-1),
  },
  /** Enlarged, its longest word still fits beside the buttons. */
  title: {
    flex: 1,
    paddingInline: spacing(1),
    fontSize: `min(${typography.h3.fontSize}, 8vw)`,
    overflowWrap: 'anywhere',
  },
  backNavigationButton: { width: 48, height: 48, fontSize: 24, color: palette.text.primary },
  white: { color: palette.common.white },
  panel: { padding: `0 ${pageMargin('wide')} ${spacing(2)}` },
  childrenWrapper: {},
}))
