/*
 * Lists the notifications of a repair as steps, each with a caption and a time, and ends with a
 * step for the ticket once that was accepted. The captions come from timelineViewables and the
 * events from the session, and the two meet through the event type. At most one notification step
 * carries a quote, the one whose position equals quote.place. Quote then decides from view mode,
 * channel and answer whether to show nothing, a short notice or a container with actions, and
 * reports the customer's choice through event.
 */
import { makeStyles } from 'tss-react/mui'
import type { LogisticsNotification } from '#contracts/history'
import { formatDate, IntegrationStatus, RepairNotificationType } from '#shared'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { QuoteContainer } from './quote-container.tsx'

const datePattern = 'MMM DD YYYY | HH:mm'

/** What the repair shop told, step by step, with the price, which may still have to be answered. */
export function RepairStatusTimeline(props: TimelineSectionProps) {
  const { session, timelineViewables, icons } = props
  const { classes } = useStyles()
  const viewables = timelineViewables?.logisticsNotificationsUpdate
  if (!viewables) return null
  const { repairTicket: ticket, logisticsNotificationUpdates: updates } = session
  // Entries without a notification vanish here, so later positions close up. Of three entries with
  // an empty second one, the third gets index 1, and quote.place is compared with that number.
  const told = (updates?.notificationsWithTimestamps ?? []).flatMap(({ notification }) => notification ?? [])
  // Without a quote the place is undefined, which equals no index, so no step gets one.
  const steps = told.map((notification, index) => ({
    key: `${index}`,
    title: viewables.captions[notification.eventType ?? ''],
    time: notification.timestamp,
    quote: index === viewables.quote?.place ? <Quote {...props} notification={notification} /> : undefined,
  }))
  // Pushed after the notifications, so the ticket is the last step whatever its timestamp says.
  // Any status other than Ok leaves it out.
  if (ticket?.output?.status === IntegrationStatus.Ok) {
    const title = timelineViewables?.repairTicketInformation?.logisticsStatus.caption
    steps.push({ key: 'ticket', title, time: ticket.timestamp, quote: undefined })
  }
  return (
    <ol className={classes.root}>
      {steps.map(({ key, title, time, quote }) => (
        <li key={key} className={classes.step}>
          <span className={classes.mark}>
            <Icon icon={icons.logisticsNotification} />
          </span>
          <div className={classes.texts}>
            <Markup className={classes.title} html={title} />
            {time && <time dateTime={time}>{formatDate(time, datePattern)}</time>}
            {quote}
          </div>
        </li>
      ))}
    </ol>
  )
}

/**
 * Receives the whole section props plus the notification it hangs on, whose references and price
 * go back with the answer.
 */
function Quote(props: TimelineSectionProps & { notification: LogisticsNotification }) {
  const { session, timelineViewables, icons, strings, minimalView, hidePaymentQuote, event, notification } = props
  const { classes } = useStyles()
  const { quote } = timelineViewables?.logisticsNotificationsUpdate ?? {}
  const qorRef = notification.qorRef ?? undefined
  const partnerRef = notification.partnerRef ?? undefined
  if (!quote || hidePaymentQuote) return null
  const isAskedInStore = quote.eventType === RepairNotificationType.PaymentRequired
  // Both conditions are needed: on the device itself only a quote of the PaymentRequired type is
  // withheld, and other quotes still show.
  if (session.sessionInfo?.channel?.[0] === 'OnDevice' && isAskedInStore) return null
  // The minimal view has no buttons, only a notice that a price is waiting, so an answered quote
  // leaves nothing to say.
  if (minimalView) {
    if (quote.isAnswered) return null
    return (
      <div className={classes.minimalQuote}>
        <span className={classes.cost}>
          <Icon icon={icons.additionalCost} />
        </span>
        <Markup html={quote.minimalDescription} />
      </div>
    )
  }
  const { acceptButtonCaption: accept, denyButtonCaption: deny } = strings
  // Once answered, the title and description remain, but the captions for accept and deny are left
  // out of the quote. Spreading false adds no keys.
  return (
    <QuoteContainer
      quote={{ title: quote.title, description: quote.description, ...(!quote.isAnswered && { accept, deny }) }}
      onAction={action =>
        event('quoteAction', {
          action,
          qorRef,
          partnerRef,
          sessionId: session.sessionInfo?.id ?? undefined,
          price: notification.repairQuotation ?? {},
        })
      }
    />
  )
}

/**
 * The joining line is centred under the mark: it starts at 11 and is 2 wide, so its middle is at
 * 12, half of the mark's 24. It begins at 30, below the mark, and the last step has none. The
 * paper background of cost covers the border that its icon overlaps.
 */
const useStyles = makeStyles({ name: 'RepairStatusTimeline' })(({ palette, spacing, typography }) => ({
  root: { display: 'grid', margin: 0, padding: spacing(1, 0), listStyle: 'none' },
  step: {
    position: 'relative',
    display: 'flex',
    gap: spacing(2),
    paddingBottom: spacing(3),
    '&:last-child': { paddingBottom: 0 },
    '&:not(:last-child)::before': {
      content: '""',
      position: 'absolute',
      insetInlineStart: 11,
      top: 30,
      bottom: 2,
      width: 2,
      background: palette.primary.main,
    },
  },
  mark: { display: 'flex', flex: 'none', width: 24, height: 24, color: palette.primary.main },
  texts: { display: 'grid', flex: 1, gap: spacing(0.5), minWidth: 0 },
  title: { color: palette.primary.main, fontWeight: typography.fontWeightBold },
  minimalQuote: {
    position: 'relative',
    marginTop: spacing(2),
    padding: spacing(2),
    border: `2px solid ${palette.primary.main}`,
    borderRadius: 15,
    textAlign: 'center',
  },
  cost: {
    position: 'absolute',
    top: -14,
    insetInlineStart: -10,
    display: 'flex',
    background: palette.background.paper,
    color: palette.primary.main,
  },
}))
