/*
 * Draws a repair session as a stack of sections. RepairReturn builds one list of entries, each
 * with its kind, a visibility test and a draw function, then gives every entry an order number,
 * drops the hidden ones and draws the rest. Visibility combines what the session holds with the
 * section filter in timelineViewables, which also supplies the order and the expanded state. Two
 * checks stand in a row: isShown decides whether a wrapper is made, and the drawn section may
 * still return null when its own texts or data are missing. Ordered sits outside that list, so
 * neither filter nor order touches it.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TimelineSession } from '#contracts/history'
import { IntegrationStatus, inOrder, isJustOrdered, TimelineSectionKind as Kind } from '#shared'
import { Markup } from '../../widgets/text/markup.tsx'
import { pickTimelineSectionProps, type TimelineBlockProps, type TimelineSectionProps } from '../model/block-props.ts'
import { isReportSectionAllowed } from '../model/session-facts.ts'
import { EligibilityAccordion } from '../sections/eligibility-accordion.tsx'
import { GradeAccordion } from '../sections/grade-accordion.tsx'
import { HealthcheckAccordion } from '../sections/healthcheck.tsx'
import { SuggestionsAccordion } from '../sections/suggestions-accordion.tsx'
import { TestsAccordion } from '../sections/tests-accordion.tsx'
import { Transfer } from '../sections/transfer.tsx'
import { Wipe } from '../sections/wipe.tsx'
import { RepairStatusTimeline } from './repair-status-timeline.tsx'
import {
  CustomerInformation,
  ReferenceCode,
  RepairTicket,
  StoreLocatorInfo,
  SubmissionOption,
  Warranty,
} from './sections.tsx'
import { Shipping } from './shipping.tsx'

interface Section {
  kind: Kind
  /**
   * Worked out while the list is built, before anything is drawn. True means only that a wrapper
   * is made, because the section inside can still come out empty.
   */
  isShown: boolean
  /** How the line runs along it that joins the steps of a repair. */
  frame?: 'plain' | 'line'
  /**
   * A function rather than a finished element, so that nodes are created only for entries that
   * pass the filter. The argument is true only when sectionsState holds 'expanded' for the kind.
   */
  draw(defaultExpanded: boolean): ReactNode
}

/** The story of one repair, from the first check to the phone's way home. */
export function RepairReturn(props: TimelineBlockProps) {
  const { session, timelineViewables = {}, isRepairStatus = false } = props
  const { classes, cx } = useStyles()
  const { sectionsFiltering, sectionsOrder, sectionsState } = timelineViewables
  // Both tests must pass: the session has the data and the report's filter lets the kind through.
  // Several entries ask about a kind other than their own, so a filter on that kind hides them as
  // well.
  const isAvailable = (kind: Kind) =>
    isPresent(session, kind) && isReportSectionAllowed({ sectionsFiltering, sectionName: kind })
  const section = pickTimelineSectionProps(props)
  const troubleshoot = session.troubleshoot ?? {}

  // The position in this list is the fallback order, so moving an entry changes the page wherever
  // sectionsOrder has no number for it.
  const sections: Section[] = [
    {
      kind: Kind.CustomReferenceCodeSection,
      isShown: isAvailable(Kind.Eligibility) && isAvailable(Kind.CustomReferenceCodeSection),
      frame: 'plain',
      // ReferenceCode reads its value from session.eligibility, which is why the entry also
      // requires the Eligibility kind to be available.
      draw: defaultExpanded => <ReferenceCode {...section} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.Healthcheck,
      isShown: isAvailable(Kind.Troubleshoot) && Boolean(troubleshoot.healthcheck),
      // The health check has no key of its own in the session. It lives inside troubleshoot, so
      // the entry depends on that kind and on the nested value.
      draw: defaultExpanded => {
        const { minimalView } = props
        return <HealthcheckAccordion {...{ minimalView, session, timelineViewables, defaultExpanded }} />
      },
    },
    {
      kind: Kind.Eligibility,
      isShown: isAvailable(Kind.Eligibility),
      frame: 'line',
      draw: defaultExpanded => (
        <EligibilityAccordion {...section} results={session.eligibility} defaultExpanded={defaultExpanded} />
      ),
    },
    {
      kind: Kind.Troubleshoot,
      isShown: isAvailable(Kind.Troubleshoot),
      // Tests and suggestions share one entry, and with it one place in the order, one filter and
      // one expanded state.
      draw: defaultExpanded => (
        <>
          <TestsAccordion
            {...section}
            session={troubleshoot}
            infoTestsIds={props.infoTestsIds}
            expandedTestAccordion={props.expandedTestAccordion ?? false}
            defaultExpanded={defaultExpanded}
          />
          <SuggestionsAccordion {...section} session={troubleshoot} defaultExpanded={defaultExpanded} />
        </>
      ),
    },
    {
      kind: Kind.LogisticsNotificationUpdates,
      isShown: isAvailable(Kind.LogisticsNotificationUpdates) && isRepairStatus,
      frame: 'plain',
      draw: () => <RepairStatusTimeline {...section} />,
    },
    {
      kind: Kind.RepairTicket,
      isShown: isAvailable(Kind.RepairTicket),
      frame: 'line',
      draw: defaultExpanded => <RepairTicket {...section} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.StoreLocatorInfo,
      isShown: isAvailable(Kind.StoreLocatorInfo),
      frame: 'line',
      draw: defaultExpanded => <StoreLocatorInfo {...section} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.CustomerInfo,
      isShown: isAvailable(Kind.RepairTicket) || isAvailable(Kind.CustomerInfo),
      frame: 'line',
      // The ticket alone is enough, since CustomerInformation falls back to the customer in the
      // ticket's input.
      draw: defaultExpanded => <CustomerInformation {...section} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.ShippingInfo,
      isShown: isAvailable(Kind.ShippingInfo),
      frame: 'line',
      draw: defaultExpanded => <Shipping {...section} timeline={[session]} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.Grade,
      isShown: isAvailable(Kind.Grade),
      draw: defaultExpanded => <GradeAccordion {...section} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.Wipe,
      isShown: isAvailable(Kind.Wipe),
      frame: 'plain',
      // The empty object satisfies the type. A session without wipe data has already been dropped
      // by isShown.
      draw: defaultExpanded => <Wipe {...section} session={session.wipe ?? {}} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.Transfer,
      isShown: isAvailable(Kind.Transfer) && Boolean(timelineViewables.transfer),
      frame: 'plain',
      draw: defaultExpanded => (
        <Transfer {...section} session={session.transfer ?? {}} defaultExpanded={defaultExpanded} />
      ),
    },
    {
      kind: Kind.SubmissionOption,
      isShown: isAvailable(Kind.SubmissionOption),
      frame: 'plain',
      draw: defaultExpanded => <SubmissionOption {...section} defaultExpanded={defaultExpanded} />,
    },
    {
      kind: Kind.Warranty,
      isShown: isAvailable(Kind.Warranty),
      frame: 'plain',
      draw: defaultExpanded => <Warranty {...section} defaultExpanded={defaultExpanded} />,
    },
  ]
  // Indexes are given before hidden entries are dropped, so they don't depend on what is visible.
  // With sectionsOrder { [Kind.Warranty]: 3 } and nothing else, Warranty moves from 13 to 3 and
  // ties with Troubleshoot, whose index is 3. A configured 0 counts, because ?? replaces only null
  // and undefined. Inside this callback, section is the list entry and hides the props object of
  // the same name.
  const placed = sections.map((section, index) => ({ ...section, order: sectionsOrder?.[section.kind] ?? index }))
  return (
    <div className={classes.root}>
      <Ordered {...section} />
      {inOrder(placed.filter(({ isShown }) => isShown)).map(({ kind, frame, draw }) => (
        <div key={kind} className={cx(frame && classes.box, frame === 'line' && classes.line)}>
          {draw(sectionsState?.[kind] === 'expanded')}
        </div>
      ))}
    </div>
  )
}

/** The first that whoever has just ordered a repair wants to know. */
function Ordered({ session, timelineViewables }: TimelineSectionProps) {
  const { classes } = useStyles()
  const { ordered, parcelBooked } = timelineViewables?.repairTicketInformation ?? {}
  // Needs both a configured text and a fresh order. Either one missing leaves no trace of the
  // block.
  if (!ordered || !isJustOrdered(session)) return null
  const isFetched = session.shippingInfo?.output?.status === IntegrationStatus.Ok
  return (
    <div className={classes.ordered}>
      <Markup component="p" className={classes.news} html={ordered} />
      {isFetched && <Markup component="p" html={parcelBooked} />}
    </div>
  )
}

/** Two sections decide by themselves whether they have something to show. */
function isPresent(session: TimelineSession, kind: Kind): boolean {
  // The comparison with null also catches undefined, while an empty object counts as present.
  return (
    kind === Kind.Grade || kind === Kind.CustomReferenceCodeSection || session[kind as keyof TimelineSession] != null
  )
}

/**
 * The :empty part matters for sections that return null: their wrapper stays in the grid but adds
 * no gap. The line is a pseudo-element inside the accordion details, which are made relative so
 * that it is measured from them. It uses insetInlineStart, so it changes sides in right-to-left
 * layouts.
 */
const useStyles = makeStyles({ name: 'RepairReturn' })(({ palette, spacing, typography }) => ({
  root: { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)' },
  ordered: { marginBottom: spacing(2), '& p': { margin: 0 } },
  news: { fontWeight: typography.fontWeightBold },
  box: { '&:not(:last-child, :empty)': { marginBottom: spacing(0.5) } },
  line: {
    '& .MuiAccordionDetails-root': { position: 'relative' },
    '& .MuiAccordionDetails-root::before': {
      content: '""',
      position: 'absolute',
      insetInlineStart: 9,
      top: spacing(-0.5),
      bottom: spacing(2),
      width: 2,
      background: palette.primary.main,
    },
  },
}))
