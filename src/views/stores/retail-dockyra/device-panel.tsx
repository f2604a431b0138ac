import { IconButton, Link, Popover, Tab, Tabs, Typography } from '@mui/material'
import { type ReactNode, useState } from 'react'
import type { ConnectionType, DeviceAction, DeviceAlert, StoreDevice, StoreNote } from '#contracts/stores'
import { CopyButton } from '../../widgets/buttons/copy-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { useAllWords } from '../../widgets/text/all-words.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { plainText } from '../../widgets/text/plain-text.ts'
import { QrConnectionIcon, UsbConnectionIcon } from './connection-icons.tsx'
import { ConnectionMethod } from './connection-method.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/** The tab's phone: how to connect it and, once it is there, what is known of it. It folds to a narrow strip. */
export function DevicePanel() {
  const { classes, cx } = useRetailDockyraStyles()
  const { tab, activeRole, isPanelExpanded, togglePanel, props } = useStore()
  const { mainDevice, secondaryDevice } = tab.dockyra
  const device = (activeRole === 1 && secondaryDevice) || mainDevice
  const words = useAllWords()
  return (
    <aside className={isPanelExpanded ? cx(classes.wrapperLarge, classes.panelExpanded) : classes.wrapperSmall}>
      {[mainDevice, secondaryDevice].map((each, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: each phone has its place
        <p key={`${tab.id} ${place}`} role="status" className={classes.arrival}>
          {each?.detected === true && (
            <>
              {each.title}. <ConnectionCaption device={each} />
            </>
          )}
        </p>
      ))}
      <div className={isPanelExpanded ? classes.panelHeader : undefined}>
        {isPanelExpanded && <Roles />}
        <IconButton
          className={classes.backBtn}
          aria-label={isPanelExpanded ? words.hidePhone : words.showPhone}
          aria-expanded={isPanelExpanded}
          disabled={props.lockDevicePanel ?? false}
          onClick={togglePanel}
        >
          <MaterialIcon icon={isPanelExpanded ? 'keyboard_arrow_left' : 'keyboard_arrow_right'} />
        </IconButton>
      </div>
      {isPanelExpanded ? (
        <div className={classes.deviceBlock} key={`${tab.id} ${activeRole} ${device.detected}`}>
          {device.detected === true ? <ConnectedDevice device={device} /> : <MissingDevice device={device} />}
          {props.poweredByLogo && <Icon icon={props.poweredByLogo} classesIcon={classes.poweredByLogo} />}
        </div>
      ) : (
        <>
          <div className={classes.suggestionSmall}>
            <span className={classes.suggestionIcon}>
              <ConnectionIcon device={device} />
            </span>
            <ConnectionCaption device={device} />
          </div>
          <DeviceActions actions={device.deviceActions} />
          <DeviceAlerts alerts={device.deviceAlerts} />
        </>
      )}
    </aside>
  )
}

/** What the phone is for, and the other one where there are two. */
function Roles() {
  const { classes } = useRetailDockyraStyles()
  const { tab, activeRole, showRole } = useStore()
  const { mainDevice, secondaryDevice } = tab.dockyra
  return secondaryDevice && secondaryDevice.role !== null ? (
    <Tabs value={activeRole} onChange={(_, role) => showRole(role)} classes={{ indicator: classes.tabsIndicator }}>
      <Tab label={mainDevice.role} className={classes.tabRoot} />
      <Tab label={secondaryDevice.role} className={classes.tabRoot} />
    </Tabs>
  ) : (
    <Typography component={mainDevice.role ? 'h2' : 'span'} variant="h4" className={classes.typo}>
      {mainDevice.role}
    </Typography>
  )
}

function MissingDevice({ device }: { device: StoreDevice }) {
  const { classes } = useRetailDockyraStyles()
  return (
    <div className={classes.deviceBlockContent}>
      <span className={classes.bigCircle}>
        <MaterialIcon icon="mobile_off" />
      </span>
      <Typography component="h2" variant="h3">
        {device.title}
      </Typography>
      {device.connectionMethods.map(method => (
        <ConnectionMethod key={method.id} method={method} device={device} />
      ))}
    </div>
  )
}

function ConnectedDevice({ device }: { device: StoreDevice }) {
  const { classes } = useRetailDockyraStyles()
  const { props, tab } = useStore()
  const { strings, event } = props
  const { title, imageUrl, info, connectionType } = device
  const words = useAllWords()
  const disconnect = () => event('disconnectDevice', { tabId: tab.id })
  const hangUp = (
    <IconButton aria-label={strings.disconnect_caption || words.disconnect} onClick={disconnect}>
      <MaterialIcon icon="link_off" />
    </IconButton>
  )
  return (
    <div className={classes.deviceBlockContent}>
      {imageUrl && <img src={imageUrl} alt="" className={classes.deviceImage} />}
      <Typography component="h2" variant="h2">
        {title}
      </Typography>
      <div className={classes.deviceConnectionIndicators}>
        <span className={classes.connectionIndicatorIconContainer}>
          <ConnectionIcon device={device} />
        </span>
        <span className={classes.deviceConnectionIndicatorStatus}>
          <ConnectionCaption device={device} />
        </span>
        {(connectionType === 'qr' || connectionType === 'code') && !strings.disconnect_caption && hangUp}
      </div>
      <div className={classes.deviceTools}>
        <DeviceActions actions={device.deviceActions} />
        <DeviceAlerts alerts={device.deviceAlerts} />
      </div>
      <dl className={classes.info}>
        {info.map(({ label, value, icon }) => (
          <div key={label} className={classes.infoItem}>
            <dt>{label}</dt>
            <dd className={classes.bold}>
              <bdi>{value}</bdi>
              {icon && (
                <CopyButton className={classes.copyButton} text={value} label={`${words.copy}: ${label}`} icon={icon} />
              )}
            </dd>
          </div>
        ))}
      </dl>
      {strings.disconnect_caption && (
        <div className={classes.disconnectDeviceGrid}>
          {hangUp}
          <Link component="button" className={classes.disconnectButtonText} onClick={disconnect}>
            {strings.disconnect_caption}
          </Link>
        </div>
      )}
    </div>
  )
}

function ConnectionIcon({ device: { detected, connectionType } }: { device: StoreDevice }) {
  const { classes, theme } = useRetailDockyraStyles()
  const { palette } = theme
  if (detected !== true) return <MaterialIcon icon="mobile_off" />
  const svgProps = { width: 32, height: 32, className: classes.connectionIndicatorIcon }
  const icons: Record<ConnectionType, ReactNode> = {
    qr: <QrConnectionIcon palette={palette} svgProps={svgProps} />,
    code: <MaterialIcon icon="cast" />,
    usb: <UsbConnectionIcon palette={palette} svgProps={svgProps} />,
  }
  return connectionType === null ? <MaterialIcon icon="mobile_friendly" /> : icons[connectionType]
}

function ConnectionCaption({ device: { detected, connectionType, title } }: { device: StoreDevice }) {
  const { strings } = useStore().props
  if (detected !== true) return title
  // A device that was entered by hand is on no connection.
  return connectionType && strings[`${connectionType}_connection_caption`]
}

/** A round button with its name below it, which may open a note beside it. */
function RoundButton(props: {
  icon: DeviceAction['icon'] | undefined
  caption: string
  note?: StoreNote | undefined
  disabled?: boolean
  onOpen(): void
  onClose?(): void
}) {
  const { icon = '', caption, note, disabled = false, onOpen, onClose } = props
  const { classes, cx } = useRetailDockyraStyles()
  const { isPanelExpanded } = useStore()
  const [anchor, openAt] = useState<HTMLElement | null>(null)
  return (
    <div className={classes.suggestion}>
      <IconButton
        className={cx(classes.suggestionIcon, isPanelExpanded && classes.suggestionIconExpanded)}
        aria-label={plainText(caption)}
        disabled={disabled}
        onClick={({ currentTarget }) => {
          if (note) openAt(currentTarget)
          onOpen()
        }}
      >
        <MaterialIcon icon={typeof icon === 'string' ? icon : icon.icon} />
      </IconButton>
      <Markup component="span" variant="caption" className={classes.caption} html={caption} />
      <Popover
        open={anchor !== null}
        anchorEl={anchor}
        anchorOrigin={{ vertical: 'center', horizontal: 'right' }}
        transformOrigin={{ vertical: 'center', horizontal: 'left' }}
        onClose={() => {
          openAt(null)
          onClose?.()
        }}
      >
        <div className={classes.tooltip}>
          <Typography variant="h4">{note?.title}</Typography>
          <Markup html={note?.body} />
        </div>
      </Popover>
    </div>
  )
}

function DeviceActions({ actions = [] }: { actions: DeviceAction[] | undefined }) {
  const { props, tab, activeRole } = useStore()
  return actions.map(({ id, type, icon, caption, typeData }) => (
    <RoundButton
      key={id}
      icon={icon}
      caption={caption}
      note={type === 'toggle' ? typeData?.toggledTooltip : undefined}
      disabled={type !== 'toggle' && Boolean(tab.tabView?.showLoader)}
      onOpen={() => props.event('deviceActionSelected', { id, tabId: tab.id, activeRole })}
    />
  ))
}

function DeviceAlerts({ alerts = [] }: { alerts: DeviceAlert[] | undefined }) {
  const { props, tab } = useStore()
  return alerts
    .filter(({ type }) => type === 'device')
    .map(({ id, icon, caption, typeData }) => (
      <RoundButton
        key={id}
        icon={icon}
        caption={caption}
        note={typeData?.tooltip}
        onOpen={() => props.event('deviceAlertOpen', { id, tabId: tab.id })}
        onClose={() => props.event('deviceAlertClose', { id, tabId: tab.id })}
      />
    ))
}
