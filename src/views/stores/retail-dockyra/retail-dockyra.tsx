import { Typography } from '@mui/material'
import type { ComponentType } from 'react'
import { ProgressBar } from '../../widgets/layout/progress-bar.tsx'
import { StepsBar } from '../../widgets/layout/steps-bar.tsx'
import { useArrival } from '../../widgets/layout/use-arrival.ts'
import { sharedComputerContext } from '../../widgets/phone/shared-computer-context.ts'
import { virtualKeyboardContext } from '../../widgets/phone/virtual-keyboard-context.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { ActionBar } from './action-bar.tsx'
import { DevicePanel } from './device-panel.tsx'
import { JourneyExplanation } from './journey-explanation.tsx'
import { JourneyColumns, JourneyRows } from './journeys.tsx'
import { RemoteConnectionNotification } from './remote-notice.tsx'
import { type StoreProps, storeScreen } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'
import { TabViews } from './tab-views.tsx'
import { TopBar } from './top-bar.tsx'
import { usePaletteForPrinting } from './use-palette-for-printing.ts'
import { useStoreScreen } from './use-store-screen.ts'
import { ViewAlerts } from './view-alerts.tsx'

type StoreHomeProps = StoreProps & {
  /** Another flavour's journeys. */
  Journeys?: ComponentType
}

/** The home screen of a store's computer: a tab for each phone, with what can be done for it. */
export function RetailDockyra({ Journeys = JourneyColumns, ...props }: StoreHomeProps) {
  const { classes, cx } = useRetailDockyraStyles()
  const screen = useStoreScreen(props)
  usePaletteForPrinting(props)
  const { colorPalettes = [], enableVirtualKeyboard = false, strings, footer, progressBarStep } = props
  const { tab, isRunning } = screen
  const { hideDevicePanel, useRowsGridJourneys, steps, stepIndex = -1, remoteHost } = tab.dockyra
  const hasSteps = steps !== undefined && stepIndex !== -1
  const Tiles = useRowsGridJourneys ? JourneyRows : Journeys
  return (
    <virtualKeyboardContext.Provider value={enableVirtualKeyboard}>
      <sharedComputerContext.Provider value>
        <storeScreen.Provider value={screen}>
          <div className={cx(classes.container, colorPalettes.find(({ current }) => current)?.id)}>
            <TopBar />
            <div className={classes.wrapper} inert={screen.explained !== undefined}>
              {!hideDevicePanel && <DevicePanel />}
              <div className={cx(classes.content, hideDevicePanel && classes.contentDevicePanelHidden)}>
                <ViewAlerts />
                {/* A journey's pages have a main part of their own. */}
                <main
                  ref={useArrival()}
                  className={cx(classes.contentWrapper, !isRunning && classes.overflowAuto)}
                  inert={isRunning}
                >
                  {progressBarStep && <ProgressBar {...progressBarStep} />}
                  {strings.main_title && (
                    <div className={classes.mainTitleContainer}>
                      <Typography component="h1" variant="h1" className={classes.mainTitle}>
                        {strings.main_title}
                      </Typography>
                    </div>
                  )}
                  <Tiles />
                  {remoteHost?.remoteConnectionNotification && (
                    <RemoteConnectionNotification
                      {...remoteHost.remoteConnectionNotification}
                      id={`RemoteConnectionNotification_component_${tab.id}`}
                      hide={tab.tabView?.hideRemoteConnectionComponent}
                      buttonAction={() => props.event('remoteConnectAction', { tabId: tab.id })}
                    />
                  )}
                </main>
                <ActionBar />
                <TabViews hasSteps={hasSteps} />
                {hasSteps && (
                  <div className={classes.hasStepsBar}>
                    <StepsBar steps={steps} stepIndex={stepIndex} />
                  </div>
                )}
              </div>
            </div>
            <JourneyExplanation />
            <Markup component="footer" variant="caption" className={classes.footer} html={footer} />
          </div>
        </storeScreen.Provider>
      </sharedComputerContext.Provider>
    </virtualKeyboardContext.Provider>
  )
}
