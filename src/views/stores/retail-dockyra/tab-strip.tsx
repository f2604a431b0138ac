import { ButtonBase, CircularProgress } from '@mui/material'
import type { StoreTabRecord } from '#contracts/stores'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { DualDeviceIcon } from './service-icons.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/** The phones that the clerk works on, each with how it stands. A single one needs no tabs. */
export function TabStrip() {
  const { classes, cx } = useRetailDockyraStyles()
  const { props, tab: focused, selectTab } = useStore()
  const { tabs } = props
  return (
    <nav className={classes.tabs}>
      {tabs.length > 1 &&
        tabs.map(tab => {
          const { tabName = '', phoneNames, repId, journeyStatus } = tab.tabView ?? {}
          return (
            <ButtonBase
              key={tab.id}
              ref={tab === focused ? bringIntoSight : undefined}
              className={cx(classes.tab, tab === focused && classes.tabSelected)}
              aria-current={tab === focused ? 'page' : undefined}
              {...{ qortabjourneystatus: journeyStatus }}
              onClick={() => selectTab(tab.id)}
            >
              <TabIcon tab={tab} />
              {journeyStatus && <span className={classes.tabJourneyStatus} />}
              <span className={classes.tabText}>
                <span className={classes.tabName}>{tabName}</span>
                {phoneNames && <span className={classes.tabPhones}>· {phoneNames}</span>}
                {repId && <span className={classes.tabPhones}>- {repId}</span>}
              </span>
            </ButtonBase>
          )
        })}
    </nav>
  )
}

function bringIntoSight(tab: HTMLElement | null): void {
  tab?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' })
}

function TabIcon({ tab: { dockyra, tabView } }: { tab: StoreTabRecord }) {
  const { classes, cx } = useRetailDockyraStyles()
  if (tabView?.showLoader) return <CircularProgress size={24} className={classes.tabIcon} />
  const detected = [dockyra.mainDevice, dockyra.secondaryDevice].filter(device => device?.detected === true).length
  if (detected === 0) return <MaterialIcon icon="mobile_off" className={cx(classes.tabIcon, classes.error)} />
  const look = cx(classes.tabIcon, classes.deviceFound)
  if (detected === 1) return <MaterialIcon icon="mobile_friendly" className={look} />
  return <DualDeviceIcon svgProps={{ className: look, width: 19.81, height: 23, fill: 'currentColor' }} />
}
