/*
 * Shows a transfer between two phones inside the timeline: the source, the verdict and the target
 * side by side, then a list of what was moved. The session supplies the devices, the state and the
 * counts, while the viewables supply the titles, icons and names of data types. The accordion
 * appears whenever the viewables describe transfers, but its body needs both devices. Its report
 * button hands the session's id to the event callback and does nothing else.
 */
import { alpha } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TimelineDeviceInfo } from '#contracts/history'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { getDeviceAttributeRows, mobileAttributes, verdictOf } from '../model/session-facts.ts'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'

/** A transfer that was a part of another session: from which phone to which, and what was moved. */
export function Transfer(props: TimelineSectionProps) {
  const { session, timelineViewables, strings, minimalView, event, defaultExpanded = false } = props
  const { classes, cx } = useStyles()
  const transfer = timelineViewables?.transfer
  // Comes after useStyles so that the hook runs on every render, also when nothing is drawn.
  if (!transfer) return null
  const { deviceInfo: source, secondaryDeviceInfo: target, sessionInfo, transferInfo } = session
  const state = sessionInfo?.state
  const verdict = verdictOf(sessionInfo)
  // States other than Success and Fail, such as Cancel, find no class here. cx skips the undefined
  // value, and the middle column keeps its neutral colour.
  const look = { Success: classes.success, Fail: classes.failure }[state as 'Success' | 'Fail']
  // transfer.icons is one map with two kinds of keys: the verdict picks the badge, and the data
  // type picks the icon of an item. Missing counts are written as 0, so an item with neither reads
  // "0 of 0 transferred". The data type is also the React key, so it should occur once per
  // transfer.
  return (
    <TimelineAccordion
      title={transfer.title}
      description={transfer.description}
      minimalView={minimalView}
      panelProps={{ defaultExpanded }}
    >
      {source && target && (
        <>
          <div className={classes.report}>
            <CustomMuiButton
              onClick={() => event('shareSession', { id: sessionInfo?.id ?? undefined, action: 'sendEmail' })}
            >
              Send Report
            </CustomMuiButton>
          </div>
          <div className={classes.devices}>
            <Device device={source} caption={strings.transfer.deviceSourceCaption} strings={strings} />
            <div className={cx(classes.state, look)}>
              <span className={classes.badge}>
                <Icon icon={verdict && transfer.icons[verdict]} />
              </span>
              <Markup html={state ? strings.sessionStateCaption[state] : undefined} />
            </div>
            <Device device={target} caption={strings.transfer.deviceTargetCaption} strings={strings} />
          </div>
          <ul className={classes.items}>
            {(transferInfo?.dataTransfers ?? []).map(({ dataType, totalTransferred, available }) => (
              <li key={dataType} className={classes.item}>
                <Icon icon={transfer.icons[dataType ?? '']} />
                <span>
                  <Markup component="strong" html={transfer.caption.dataTypes[dataType ?? '']} />
                  <br />
                  {`${totalTransferred ?? 0} of ${available ?? 0} transferred`}
                </span>
              </li>
            ))}
          </ul>
        </>
      )}
    </TimelineAccordion>
  )
}

interface DeviceProps extends Pick<TimelineSectionProps, 'strings'> {
  device: TimelineDeviceInfo
  caption: string
}

/**
 * Used for both ends of the transfer, with the caption telling them apart. The picture has an
 * empty alt because the name and the attributes beside it already say which phone it is. Rows are
 * keyed by caption, so two attributes should not share one.
 */
function Device({ device, caption, strings }: DeviceProps) {
  const { classes } = useStyles()
  // The empty object lets a device without mobile attributes through: it gets no picture and no
  // name, but keeps its caption.
  const { imageURL, nickname } = mobileAttributes(device) ?? {}
  return (
    <div className={classes.device}>
      {imageURL && <img src={imageURL} alt="" className={classes.picture} />}
      <Markup html={caption} />
      <strong>{nickname}</strong>
      {getDeviceAttributeRows(device, strings.deviceInfo).map(row => (
        <span key={row.caption}>
          <Markup component="strong" html={row.caption} /> <bdi>{row.value}</bdi>
        </span>
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'Transfer' })(({ breakpoints, palette, spacing }) => {
  // Colours the text and lays the same colour at a tenth of its strength behind the badge, which
  // the selector finds as the first span in the column. Putting another span before the badge
  // would move the tint.
  const inColour = (colour: string) => ({ color: colour, '& > :first-of-type': { background: alpha(colour, 0.1) } })
  // The 768 limit ties several rules together. From there up the phones stand side by side and the
  // badge points across; below it they are stacked, so the badge turns by 90 degrees to point
  // down. Change the limit in all of these places at once.
  return {
    report: { textAlign: 'end' },
    devices: {
      display: 'grid',
      gap: spacing(2, 3),
      [breakpoints.up(768)]: { gridTemplateColumns: '1fr auto 1fr', alignItems: 'center' },
    },
    device: { display: 'grid', overflowWrap: 'anywhere' },
    picture: { maxWidth: 120 },
    state: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(0.5) },
    success: inColour(palette.success.main),
    failure: inColour(palette.error.main),
    /** It points from one phone to the other. */
    badge: {
      display: 'grid',
      placeContent: 'center',
      width: 48,
      height: 48,
      borderRadius: '50%',
      [breakpoints.down(768)]: { transform: 'rotate(90deg)' },
    },
    items: {
      display: 'flex',
      flexDirection: 'column',
      flexWrap: 'wrap',
      gap: spacing(2, 3),
      margin: spacing(3, 0, 0),
      padding: 0,
      listStyle: 'none',
      [breakpoints.up(768)]: { flexDirection: 'row' },
    },
    item: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  }
})
