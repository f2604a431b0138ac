import { Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DeviceTimelineView } from '#contracts/history'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { PageNumbers } from '../widgets/language/page-numbers.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { isMobileDevice } from '../widgets/phone/user-agent.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { TransferActions, WirelessTransfer } from './blocks/wireless-transfer.tsx'
import { createDeviceTimeSessionRenderInfo, sortSessions } from './model/session-entry.ts'
import { getRepairReferenceValue } from './model/session-facts.ts'
import { DropDownMenu } from './parts/drop-down-menu.tsx'
import { SessionEntry } from './parts/session-entry.tsx'
import { TimelineDevice } from './parts/timeline-device.tsx'

export type DeviceTimelineProps = ViewProps<DeviceTimelineView>

/** What a phone went through, newest first. One session is open at a time; one that stands alone always is. */
export function DeviceTimeline(props: DeviceTimelineProps) {
  const { timeline = [], minimalView, realtimeUpdate } = props
  const [session] = timeline
  if (realtimeUpdate?.transfer && (minimalView || !session)) {
    return (
      <Page actions={minimalView && <TransferActions {...props} session={session} />}>
        <WirelessTransfer {...props} session={session} />
      </Page>
    )
  }
  return session ? <Sessions {...props} timeline={timeline} /> : <NoSessions {...props} />
}

function Sessions(props: DeviceTimelineProps & { timeline: NonNullable<DeviceTimelineProps['timeline']> }) {
  const { timeline, timelineViewables = {}, sessionViewables = {}, strings, minimalView, disableAccordion } = props
  const { sessionsPerPage = 1 } = props
  const { classes } = useStyles()
  const { sort } = strings
  const [order, setOrder] = useState(sort.byDateCaption)
  const [page, setPage] = useState(1)
  const [openId, setOpenId] = useState<unknown>()

  const sorted = minimalView ? timeline : sortSessions(timeline, order, sort, timelineViewables)
  const start = (page - 1) * sessionsPerPage
  const listed = minimalView ? sorted.slice(0, 1) : sorted.slice(start, start + sessionsPerPage)
  const isCompact = minimalView || timeline.length < 2
  const orders = [sort.byDateCaption, sort.byLabNameCaption, sort.byStatusCaption, sort.byTransactionCaption]

  return (
    <Page
      title={minimalView ? undefined : strings.title}
      subtitle={isCompact ? undefined : strings.subtitle}
      actions={<Continue {...props} />}
    >
      <div className={classes.content}>
        {(!minimalView || props.showDeviceInfoBlock) && <TimelineDevice {...props} timeline={sorted} />}
        <StoreReferences {...props} timeline={sorted} />
        {!isCompact && (
          <div className={classes.sort}>
            <span id="timeline-order">{sort.caption}</span>
            <DropDownMenu
              current={order}
              items={[...new Set(orders)].filter(Boolean)}
              onSelect={setOrder}
              aria-describedby="timeline-order"
            />
          </div>
        )}
        {listed.map(session => {
          const id = session.sessionInfo?.id
          return (
            <SessionEntry
              key={id}
              {...props}
              timelineViewables={{ ...timelineViewables, ...sessionViewables[id ?? ''] }}
              {...createDeviceTimeSessionRenderInfo(session, timelineViewables)}
              isAlone={timeline.length === 1}
              hasPanel={!disableAccordion}
              isOpen={isCompact || openId === id}
              canClose={!isCompact}
              onToggle={isOpen => setOpenId(isOpen ? id : undefined)}
            />
          )
        })}
        {!minimalView && timeline.length > sessionsPerPage && (
          <PageNumbers
            className={classes.pages}
            classes={{ ul: classes.pageList }}
            count={Math.ceil(timeline.length / sessionsPerPage)}
            page={page}
            onChange={(_event, chosen) => setPage(chosen)}
          />
        )}
      </div>
    </Page>
  )
}

/** On a phone, the way back leads on as well. */
function Continue({ strings, done, forceShowContinueButton }: DeviceTimelineProps) {
  if (!forceShowContinueButton && isMobileDevice()) return null
  return (
    <CustomButton variant="contained" onClick={() => done({})}>
      {strings.done_button_caption}
    </CustomButton>
  )
}

/** By these a store finds the phone's repair and its parcel. */
function StoreReferences(props: DeviceTimelineProps) {
  const { timeline = [], timelineViewables = {}, strings, showReferenceId, showWayBillNumber } = props
  const [first] = timeline
  if (first?.sessionInfo?.channel?.[0] !== 'Retail') return null
  const reference = showReferenceId && getRepairReferenceValue(first, timelineViewables)
  const wayBill = showWayBillNumber && first.shippingInfo?.output?.trackingId
  return (
    <>
      {reference && <Reference title={strings.referenceIdTitle} value={reference} />}
      {wayBill && <Reference title={strings.wayBillTitle} value={wayBill} />}
    </>
  )
}

function Reference({ title, value }: { title: string; value: string }) {
  return (
    <div>
      <Markup component="strong" html={title} /> <bdi>{value}</bdi>
    </div>
  )
}

function NoSessions({ noTimeline, strings, done }: DeviceTimelineProps) {
  const { classes } = useStyles()
  if (!noTimeline) return null
  return (
    <Page
      isCentred
      actions={
        <CustomButton variant="contained" onClick={() => done({})}>
          {strings.done_button_caption}
        </CustomButton>
      }
    >
      <Icon icon={noTimeline.icon} classesIcon={classes.notice} materialProps={{ fontSize: 'inherit' }} />
      <Typography component="h2" variant="h1">
        <Markup html={noTimeline.title} />
      </Typography>
      <Markup component="p" html={noTimeline.description} />
    </Page>
  )
}

const useStyles = makeStyles({ name: 'DeviceTimeline' })(({ palette, spacing }) => ({
  content: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: spacing(1.5), marginTop: spacing(2) },
  sort: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', color: palette.text.secondary },
  pages: { justifySelf: 'center', marginTop: spacing(1) },
  /** Seven of them fit beside each other on a phone. */
  pageList: { '& button': { minWidth: 44, height: 44, margin: 0, borderRadius: 22 } },
  notice: { maxWidth: 120, fontSize: 72, color: palette.primary.main },
}))
