import { Button, ButtonBase, type ButtonProps, Typography } from '@mui/material'
import { type MouseEvent, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DevicePanelJourney, DevicePanelOptions, DevicePanelSection, MobileDockyraInput } from '#contracts/home'
import { DevicePanelAction, DevicePanelState, DevicePanelStatus } from '#shared'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { deviceName } from '../../widgets/text/device-name.ts'

export interface DeviceInfoPanelProps
  extends Pick<MobileDockyraInput, 'deviceInfo' | 'devicePanelOptions' | 'expandDeviceInfoPanelAccordion'> {
  deviceHubAction(action: DevicePanelAction, actionId?: string): void
  journeySelected(journeyId: string): void
  /** Drawn after the caption of each action. */
  actionIcon?: string
  /** Opens or closes by itself at every change of the phone's state, not only when that asks for the other. */
  followsEveryChange?: boolean
}

/** Names the phone and, opened, tells how it is doing. An alert opens the panel and offers what helps. */
export function DeviceInfoPanel(props: DeviceInfoPanelProps) {
  const { deviceInfo, devicePanelOptions, expandDeviceInfoPanelAccordion: asked, deviceHubAction } = props
  const { classes, cx } = useStyles()
  const detailsId = useId()
  const sections = devicePanelOptions?.sections.filter(({ visible }) => visible) ?? []
  const hasError = sections.some(({ status }) => status === DevicePanelStatus.Error)
  const opens = opensByItself(devicePanelOptions?.state, hasError)
  const cause = props.followsEveryChange ? [hasError, sections.length > 0, devicePanelOptions?.state].join() : opens
  const [expanded, setExpanded] = useExpanded(opens, cause, asked)
  const { ariaLabel, tabIndex } = devicePanelOptions?.accessibility ?? {}

  const toggle = () => {
    setExpanded(!expanded)
    deviceHubAction(expanded ? DevicePanelAction.Close : DevicePanelAction.Open)
  }
  return (
    <section className={classes.root} aria-label={ariaLabel} tabIndex={tabIndex}>
      <ButtonBase className={classes.header} onClick={toggle} aria-expanded={expanded} aria-controls={detailsId}>
        <MaterialIcon icon="smartphone" className={classes.phone} />
        <Typography component="span" variant="h5" className={classes.device}>
          {deviceName(deviceInfo)}
        </Typography>
        {sections.length > 0 && (
          <MaterialIcon icon="expand_more" className={cx(classes.arrow, expanded && classes.arrowUp)} />
        )}
      </ButtonBase>
      <div id={detailsId} className={cx(classes.details, expanded && classes.expanded)}>
        <div className={classes.clip}>
          {sections.length > 0 && <Sections sections={sections} />}
          {hasError && <Actions {...props} actions={devicePanelOptions?.actions ?? []} />}
        </div>
      </div>
    </section>
  )
}

function opensByItself(state: DevicePanelOptions['state'], hasError: boolean): boolean {
  return state === DevicePanelState.Open || (state === DevicePanelState.OpenOnError && hasError)
}

/** The customer's choice holds until the phone's state or the flow asks for another. */
function useExpanded(opens: boolean, cause: unknown, asked: boolean | undefined) {
  const [expanded, setExpanded] = useState(asked ?? opens)
  const [last, setLast] = useState({ cause, asked })
  if (last.cause !== cause || last.asked !== asked) {
    setLast({ cause, asked })
    setExpanded(last.asked !== asked && asked !== undefined ? asked : last.cause !== cause ? opens : expanded)
  }
  return [expanded, setExpanded] as const
}

/** Full width alone, two in a row for an even number, else three. */
function Sections({ sections }: { sections: DevicePanelSection[] }) {
  const { classes } = useStyles()
  const columns = sections.length === 1 ? 1 : sections.length % 2 === 0 ? 2 : 3
  return (
    <dl className={classes.sections} style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
      {sections.map(({ title, caption, status }) => (
        <div key={title}>
          <Typography component="dt" variant="subtitle2" className={classes.sectionTitle}>
            {title}
          </Typography>
          <Typography component="dd" variant="h5" className={classes.sectionCaption}>
            <StatusCaption status={status} caption={caption} />
          </Typography>
        </div>
      ))}
    </dl>
  )
}

function StatusCaption({ status, caption }: Pick<DevicePanelSection, 'status' | 'caption'>) {
  const { classes } = useStyles()
  if (status !== DevicePanelStatus.Error && status !== DevicePanelStatus.Warning) return caption
  return (
    <span className={classes[status]}>
      <MaterialIcon icon={status} className={classes.statusIcon} />
      {caption}
    </span>
  )
}

function Actions({
  actions,
  actionIcon,
  deviceHubAction,
  journeySelected,
}: DeviceInfoPanelProps & { actions: DevicePanelJourney[] }) {
  const { classes } = useStyles()
  const start = (journeyId: string) => (event: MouseEvent<HTMLButtonElement>) => {
    deviceHubAction(DevicePanelAction.StartJourney, journeyId)
    journeySelected(journeyId)
    event.currentTarget.blur()
  }
  return (
    <div className={classes.actions}>
      {actions.map(({ id, caption, level = 'primary', journeyId }) => (
        <Button
          key={id}
          color={level as ButtonProps['color']}
          onClick={start(journeyId)}
          endIcon={actionIcon && <MaterialIcon icon={actionIcon} />}
        >
          {caption}
        </Button>
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'DeviceInfoPanel' })(({ palette, spacing, shape, transitions }) => ({
  root: { background: palette.background.paper, borderRadius: shape.borderRadius, overflow: 'hidden' },
  header: {
    display: 'flex',
    justifyContent: 'flex-start',
    gap: spacing(1.5),
    width: '100%',
    minHeight: 56,
    padding: spacing(1, 2),
    textAlign: 'start',
  },
  phone: { color: palette.primary.main },
  device: { flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
  arrow: { color: palette.text.secondary, transition: transitions.create('transform') },
  arrowUp: { transform: 'rotate(180deg)' },
  details: {
    display: 'grid',
    gridTemplateRows: '0fr',
    visibility: 'hidden',
    transition: transitions.create(['grid-template-rows', 'visibility']),
  },
  expanded: { gridTemplateRows: '1fr', visibility: 'visible' },
  clip: { minHeight: 0, overflow: 'hidden' },
  sections: {
    display: 'grid',
    gap: spacing(1.5, 2),
    margin: spacing(0, 2),
    padding: spacing(1.5, 0, 2),
    borderTop: `1px solid ${palette.divider}`,
  },
  sectionTitle: { color: palette.text.secondary },
  sectionCaption: { overflowWrap: 'anywhere' },
  error: { color: palette.error.light },
  warning: { color: palette.warning.main },
  statusIcon: { marginInlineEnd: spacing(0.5), fontSize: 18, verticalAlign: -3 },
  actions: { display: 'flex', flexWrap: 'wrap', margin: spacing(-1, 0, 0.5) },
}))
