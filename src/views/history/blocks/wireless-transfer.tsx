import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TimelineSession, TransferRealtimeUpdate } from '#contracts/history'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import type { TimelineBlockProps } from '../model/block-props.ts'
import { DotsLoader } from '../parts/dots-loader.tsx'
import { InProgress } from './in-progress.tsx'
import { TransferResult } from './transfer-result.tsx'

type WirelessTransferProps = Omit<TimelineBlockProps, 'session'> & { session?: TimelineSession | undefined }

/** A transfer between two phones: while it runs, when it has just ended, or later on. */
export function WirelessTransfer(props: WirelessTransferProps) {
  const { session, timelineViewables, strings, icons, realtimeUpdate, event } = props
  const { classes } = useStyles()
  const { summary, inProgress } = realtimeUpdate?.transfer ?? {}
  const state = session?.sessionInfo?.state
  const isOver = hasEnded(session)
  const viewables = timelineViewables?.transfer
  return (
    <div className={classes.root}>
      {summary && isOver && <Summary {...props} summary={summary} state={state} />}
      {inProgress && !isOver && <InProgress {...inProgress} event={event} />}
      {viewables && session && (
        <TransferResult
          dataTransfers={session.transferInfo?.dataTransfers ?? []}
          title={strings.transfer.transferredItemsTitle}
          transferViewables={viewables}
          icons={icons.resultIndication}
          strings={strings.test}
        />
      )}
    </div>
  )
}

interface SummaryProps extends WirelessTransferProps {
  summary: NonNullable<TransferRealtimeUpdate['summary']>
  state: string | null | undefined
}

function Summary({ summary, state, timelineViewables, strings: { transfer } }: SummaryProps) {
  const { classes, cx } = useStyles()
  const icons = timelineViewables?.transfer?.icons
  const titles: Partial<Record<string, string>> = {
    Success: transfer.successTitle,
    Cancel: transfer.cancelTitle,
    Incomplete: transfer.partialTitle,
  }
  const { contactsLeft } = summary
  const isWhole = state === 'Success'
  const title = (isWhole && contactsLeft?.title) || (titles[state ?? ''] ?? transfer.failureTitle)
  const isSource = summary.role === 'source'
  const facts = [
    [isSource ? transfer.source : transfer.destination, summary.destination],
    [isSource ? transfer.dataSent : transfer.dataReceived, summary.dataSent],
    [transfer.avgSpeed, summary.avgSpeed],
    [transfer.totalTime, summary.totalTime],
  ]
  return (
    <div className={classes.summary}>
      {isWhole && contactsLeft ? (
        <DotsLoader />
      ) : (
        <Icon
          icon={icons?.[isWhole ? 'success' : 'failure']}
          classesIcon={cx(classes.icon, !isWhole && classes.failure)}
        />
      )}
      <Typography component="h2" variant="h2" color={isWhole ? 'primary' : 'error'}>
        {title}
      </Typography>
      {contactsLeft && !isWhole && <Typography>{contactsLeft.title}</Typography>}
      {contactsLeft && <Typography>{contactsLeft.description}</Typography>}
      <dl className={classes.facts}>
        {facts.map(([label, value]) => (
          <div key={label} className={classes.fact}>
            <dt>{label}</dt>
            <dd className={classes.value}>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
      </dl>
    </div>
  )
}

const hasEnded = (session: TimelineSession | undefined) =>
  Boolean(session?.sessionInfo?.state && session.sessionInfo.state !== 'InProgress')

/** What can be done about a transfer that fills the page. */
export function TransferActions({ session, realtimeUpdate, strings, done, event }: WirelessTransferProps) {
  const { summary, inProgress } = realtimeUpdate?.transfer ?? {}
  const button = { variant: 'contained' } as const
  if (summary && hasEnded(session)) {
    return (
      <>
        <CustomMuiButton {...button} onClick={() => done({})}>
          {strings.done_button_caption}
        </CustomMuiButton>
        <CustomMuiButton {...button} color="secondary" onClick={() => event('restart', null)}>
          {strings.restartButtonCaption}
        </CustomMuiButton>
      </>
    )
  }
  if (!inProgress || inProgress.hideCancelButton) return null
  return (
    <CustomMuiButton {...button} onClick={() => event('cancel', null)}>
      {strings.transfer.cancel}
    </CustomMuiButton>
  )
}

const useStyles = makeStyles({ name: 'WirelessTransfer' })(({ palette, spacing }) => ({
  root: { display: 'grid', gap: spacing(3) },
  summary: { display: 'grid', justifyItems: 'center', gap: spacing(1.5), textAlign: 'center' },
  icon: { fontSize: 64, color: palette.primary.main },
  failure: { color: palette.error.main },
  facts: { width: '100%', margin: 0 },
  fact: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    gap: spacing(0, 2),
    padding: spacing(0.75, 0),
  },
  value: { margin: 0, marginInlineStart: 'auto', fontWeight: 700, textAlign: 'end' },
}))
