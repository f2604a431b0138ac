/*
 * Renders the phone's name as a button that folds a panel of status sections and actions open and
 * shut. Each render derives the visible sections from the props, and from them the alerts and
 * whether a caption is still awaited. State holds only whether the panel is open, whether room is
 * kept, and what the flow last asked for. A press and a changed prop both go through open, which
 * sets the first two together, so the layout is settled at that moment and stays put when captions
 * arrive later.
 */
import { Button, ButtonBase, type ButtonProps, Typography } from '@mui/material'
import { type MouseEvent, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DevicePanelJourney, DevicePanelOptions, DevicePanelSection, MobileDockyraInput } from '#contracts/home'
import { DevicePanelAction, DevicePanelState, DevicePanelStatus } from '#shared'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { appear } from '../../widgets/layout/appear.ts'
import { deviceName } from '../../widgets/text/device-name.ts'

export interface DeviceInfoPanelProps
  extends Pick<MobileDockyraInput, 'deviceInfo' | 'devicePanelOptions' | 'expandDeviceInfoPanelAccordion'> {
  /**
   * Gets Open or Close without an id for a press on the header, and StartJourney with the
   * journey's id for a press on an action.
   */
  deviceHubAction(action: DevicePanelAction, actionId?: string): void
  /**
   * Called right after deviceHubAction for the same press, with the same journey id.
   */
  journeySelected(journeyId: string): void
  /** Drawn after the caption of each action. */
  actionIcon?: string
}

/**
 * Names the phone and, opened, tells how it is doing. It starts open over an alert and offers what helps. Whatever is found out
 * later shows in the room kept for it: nothing below the panel moves unless the customer or the flow opens or closes it.
 */
export function DeviceInfoPanel(props: DeviceInfoPanelProps) {
  const { deviceInfo, devicePanelOptions, expandDeviceInfoPanelAccordion: asked, deviceHubAction } = props
  const { classes, cx } = useStyles()
  const detailsId = useId()
  // Invisible sections go before anything is counted, so an error in one of them shows no badge,
  // opens nothing and takes no column.
  const sections = devicePanelOptions?.sections.filter(({ visible }) => visible) ?? []
  const alerts = sections.filter(({ status }) => status === DevicePanelStatus.Error)
  // An undefined caption means that the answer is still to come; an empty string counts as an
  // answer.
  const isAsking = sections.some(({ caption }) => caption === undefined)
  // True or false from the flow wins over the panel's own rule. This is read on the first render
  // only, so an error that turns up later shows the badge but does not open the panel.
  const [expanded, setExpanded] = useState(asked ?? opensByItself(devicePanelOptions?.state, alerts.length > 0))
  // A section that still asks may end in an error and then needs the actions, so their room counts
  // as needed before there is an alert. Until then they are drawn invisibly, which also keeps them
  // out of the tab order.
  const needsRoom = isAsking || alerts.length > 0
  // Holds needsRoom as it was at the first render or the last opening or closing. If a pending
  // caption resolves without an error, needsRoom turns false, but the invisible actions stay and
  // nothing below moves up.
  const [keepsRoom, setKeepsRoom] = useState(needsRoom)
  const open = (isOpen: boolean) => {
    setExpanded(isOpen)
    setKeepsRoom(needsRoom)
  }
  const [lastAsked, setLastAsked] = useState(asked)
  // Setting state while rendering makes React render again at once, before the old state is
  // painted. lastAsked has to change in the same branch, or the condition would stay true and the
  // render would loop. A prop that returns to undefined leaves the panel as it is but is
  // remembered, so a later true counts as a change again.
  if (lastAsked !== asked) {
    setLastAsked(asked)
    if (asked !== undefined) open(asked)
  }
  const { ariaLabel, tabIndex } = devicePanelOptions?.accessibility ?? {}

  const toggle = () => {
    open(!expanded)
    // expanded is still the value of this render, from before the call to open, so true here means
    // that the press has just closed the panel.
    deviceHubAction(expanded ? DevicePanelAction.Close : DevicePanelAction.Open)
  }
  return (
    <section className={classes.root} aria-label={ariaLabel} tabIndex={tabIndex}>
      <ButtonBase
        className={classes.header}
        onClick={toggle}
        aria-expanded={expanded}
        aria-controls={detailsId}
        aria-description={alerts.map(({ title, caption }) => `${title}: ${caption}`).join(', ')}
      >
        <span className={classes.phone}>
          <MaterialIcon icon="smartphone" />
          {alerts.length > 0 && <MaterialIcon icon="error" className={classes.badge} />}
        </span>
        <Typography component="span" variant="h5" className={classes.device}>
          {deviceName(deviceInfo)}
        </Typography>
        {sections.length > 0 && (
          <MaterialIcon icon="expand_more" className={cx(classes.arrow, expanded && classes.arrowUp)} />
        )}
      </ButtonBase>
      <div id={detailsId} className={cx(classes.details, expanded && classes.expanded)}>
        <div className={classes.clip}>
          {sections.length > 0 && <Sections sections={sections} keepsRoom={keepsRoom} />}
          {keepsRoom && (
            <div className={cx(classes.actions, alerts.length === 0 && classes.hidden)}>
              <Actions {...props} actions={devicePanelOptions?.actions ?? []} />
            </div>
          )}
        </div>
      </div>
    </section>
  )
}

/**
 * OpenOnError looks at the visible sections only. Any other state, undefined included, starts
 * closed.
 */
function opensByItself(state: DevicePanelOptions['state'], hasError: boolean): boolean {
  return state === DevicePanelState.Open || (state === DevicePanelState.OpenOnError && hasError)
}

/** Full width alone, two in a row for an even number, else three; fewer where large text needs the room. */
function Sections({ sections, keepsRoom }: { sections: DevicePanelSection[]; keepsRoom: boolean }) {
  const { classes } = useStyles()
  const columns = sections.length === 1 ? 1 : sections.length % 2 === 0 ? 2 : 3
  // The share of one column once the gaps are taken off: for three columns, (100% - 2 * gap) / 3.
  // As the least width of an auto-fit track it lets no more than that many into a row, and where
  // 4.5rem is larger, fewer.
  const width = `max(4.5rem, (100% - ${columns - 1} * var(--gap)) / ${columns})`
  return (
    <dl className={classes.sections} style={{ gridTemplateColumns: `repeat(auto-fit, minmax(${width}, 1fr))` }}>
      {sections.map(section => (
        <div key={section.title}>
          <Typography component="dt" variant="subtitle2" className={classes.sectionTitle}>
            {section.title}
          </Typography>
          <Typography component="dd" variant="h5" className={classes.sectionCaption}>
            <SectionCaption {...section} possibleCaptions={keepsRoom ? section.possibleCaptions : []} />
          </Typography>
        </div>
      ))}
    </dl>
  )
}

/** The caption, with room for whatever it may turn out to be. */
function SectionCaption({ status, caption, possibleCaptions = [] }: DevicePanelSection) {
  const { classes } = useStyles()
  // The sectionCaption style puts all of these into the same grid cell, which grows to the largest
  // of them. The invisible ones are drawn as errors so that the icon's width is reckoned with too.
  return (
    <>
      {caption === undefined ? (
        <span className={classes.asking} />
      ) : (
        <StatusCaption status={status} caption={caption} />
      )}
      {possibleCaptions.map(possible => (
        <span key={possible} className={classes.hidden} aria-hidden>
          <StatusCaption status={DevicePanelStatus.Error} caption={possible} />
        </span>
      ))}
    </>
  )
}

function StatusCaption({ status, caption }: Pick<DevicePanelSection, 'status' | 'caption'>) {
  const { classes } = useStyles()
  // The status is both the icon's name and the key of its class, so a further status with an icon
  // needs a style of the same name.
  if (status !== DevicePanelStatus.Error && status !== DevicePanelStatus.Warning) return <span>{caption}</span>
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
  // Makes one handler for each journey. The focus is given up last, and without waiting for
  // anything, because currentTarget is set only while the event is being handled.
  const start = (journeyId: string) => (event: MouseEvent<HTMLButtonElement>) => {
    deviceHubAction(DevicePanelAction.StartJourney, journeyId)
    journeySelected(journeyId)
    event.currentTarget.blur()
  }
  // An action's own id is just the React key; what gets reported is its journeyId.
  return actions.map(({ id, caption, level = 'primary', journeyId }) => (
    <Button
      key={id}
      color={level as ButtonProps['color']}
      onClick={start(journeyId)}
      endIcon={actionIcon && <MaterialIcon icon={actionIcon} />}
    >
      {caption}
    </Button>
  ))
}

/**
 * Folding animates a grid row between 0fr and 1fr, and clip needs its zero minHeight and hidden
 * overflow to shrink to nothing. visibility takes the closed content out of the tab order, and is
 * part of the transition so that the content stays in sight until the panel has shut.
 */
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
  phone: { position: 'relative', display: 'flex', color: palette.primary.main },
  badge: {
    position: 'absolute',
    top: -4,
    insetInlineEnd: -6,
    borderRadius: '50%',
    background: palette.background.paper,
    color: palette.error.light,
    fontSize: 16,
  },
  device: { flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
  arrow: { color: palette.text.secondary, transition: transitions.create('transform') },
  arrowUp: { transform: 'rotate(180deg)' },
  details: {
    display: 'grid',
    gridTemplateRows: '0fr',
    visibility: 'hidden',
    transition: transitions.create(['grid-template-rows', 'visibility']),
  },
  expanded: { gridTemplateRows: '1fr', visibility: 'inherit' },
  clip: { minHeight: 0, overflow: 'hidden' },
  sections: {
    '--gap': spacing(2),
    display: 'grid',
    gap: `${spacing(1.5)} var(--gap)`,
    margin: spacing(0, 2),
    padding: spacing(1.5, 0, 2),
    borderTop: `1px solid ${palette.divider}`,
  },
  sectionTitle: { color: palette.text.secondary },
  sectionCaption: { display: 'grid', overflowWrap: 'anywhere', '& > *': { gridArea: '1 / 1' } },
  asking: {
    alignSelf: 'center',
    width: '60%',
    height: '0.8em',
    borderRadius: 4,
    background: palette.action.selected,
    animation: `${appear} 1s alternate infinite`,
    '@media (prefers-reduced-motion: reduce)': { animation: 'none' },
  },
  hidden: { visibility: 'hidden' },
  error: { color: palette.error.light },
  warning: { color: palette.warning.main },
  statusIcon: { marginInlineEnd: spacing(0.5), fontSize: 18, verticalAlign: -3 },
  actions: { display: 'flex', flexWrap: 'wrap', margin: spacing(-1, 0, 0.5) },
}))
