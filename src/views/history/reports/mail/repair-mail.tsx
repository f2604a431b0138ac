/*
 * Turns the first session of a timeline into a mail about a repair, or into nothing if the session
 * is of another kind. The view's props are narrowed to the few that sections need, joined with the
 * session, and spread into each section; MailParts then lays the sections out within one styled
 * frame. Sections whose data may be absent are guarded in the list, the others receive the session
 * regardless.
 */
import { useTheme } from '@mui/material'
import type { AddressAndContact, EmailsView, TimelineSession } from '#contracts/history'
import type { ViewProps } from '../../../display/view-props.ts'
import { TransferBlock, WipeBlock } from './device-blocks.tsx'
import { TroubleShootSection } from './diagnostics.tsx'
import { EligibilitySection, StackedColumns } from './eligibility.tsx'
import { MailParts } from './parts.tsx'
import { DeviceInfoSection, FlashSessionSection, HealthcheckSection } from './repair-device.tsx'
import {
  CustomerInfoSection,
  RepairTicketSection,
  ShippingSection,
  StoreLocatorSection,
  SubmissionOptionSection,
  WarrantySection,
} from './repair-facts.tsx'

/**
 * A kind that is missing here yields an empty mail, since isInRepairMail tests against this list;
 * a session without a type name fails the test too.
 */
const reported = ['SessionRepairReturn', 'SessionTroubleshoot', 'SessionHealthcheck']

/** Whether this mail knows sessions of that kind. */
export const isInRepairMail = (session: TimelineSession | undefined): session is TimelineSession =>
  reported.includes(session?.__typename ?? '')

export type RepairMailProps = Omit<EmailsView['input'], 'timeline'> & { session: TimelineSession }

/** Everything about a repair as one mail, section by section. */
export function RepairReturnReportTemplateHtml({ timeline, ...look }: ViewProps<EmailsView>) {
  // The hook stands before the early return because React needs the same hooks to run on each
  // render.
  const { palette } = useTheme()
  const [session] = timeline ?? []
  if (!isInRepairMail(session)) return null
  const { timelineViewables, icons, strings, isPreset } = look
  // Fields are picked by name so that the view's callbacks, which are still in look, don't travel
  // on into the sections.
  const report: RepairMailProps = { timelineViewables, icons, strings, isPreset, session }
  // Eligibility is either on the session itself or within a nested eligibility session; the
  // session's own comes first.
  const eligibility = session.eligibility ?? session.eligibilitySession?.eligibility
  const { transfer, wipe } = timelineViewables
  // Copies are made because timelineViewables belongs to the caller and the other sections use it
  // with its titles. An entry that isn't configured stays absent.
  const untitled = {
    ...timelineViewables,
    transfer: transfer && { ...transfer, title: '' },
    wipe: wipe && { ...wipe, title: '' },
  }
  const blocks = { ...report, timeline: [session], timelineViewables: untitled }
  // Tests come from the troubleshoot session that a repair carries, or from the session itself if
  // it carries none. The keys are needed because React gets these elements as an array.
  const parts = [
    <DeviceInfoSection key="device" {...report} />,
    eligibility && <EligibilitySection key="eligibility" {...report} timeline={eligibility} />,
    <TroubleShootSection key="tests" {...report} timeline={session.troubleshoot ?? session} />,
    <ShippingSection key="shipping" {...report} />,
    session.repairTicket && <RepairTicketSection key="ticket" {...report} />,
    session.flashInfo && <FlashSessionSection key="flash" {...report} />,
    session.transfer && <TransferBlock key="transfer" {...blocks} />,
    session.wipe && <WipeBlock key="wipe" {...blocks} />,
    <CustomerInfoSection key="customer" {...report} customer={customerOf(session)} />,
    <StoreLocatorSection key="store" {...report} />,
    <WarrantySection key="warranty" {...report} />,
    <SubmissionOptionSection key="submission" {...report} />,
    <HealthcheckSection key="healthcheck" {...report} />,
  ]
  const frame = { maxWidth: 540, overflow: 'hidden', fontFamily: 'Arial' }
  return (
    <>
      <StackedColumns />
      <MailParts
        parts={parts}
        style={{ ...frame, color: palette.text.primary, background: palette.background.default }}
        padding={() => '0 16px'}
      />
    </>
  )
}

/** Whoever is known: the customer of the session, or the one that the repair was ordered for. */
function customerOf({ customerInfo, repairTicket }: TimelineSession): AddressAndContact | undefined {
  // The order decides who wins. An empty object counts as unknown: with customerInfo {} and a
  // contact on the ticket, the ticket's customer is returned.
  const known = [customerInfo, repairTicket?.input?.customerInfo]
  return known.find(customer => customer?.address || customer?.contact) ?? undefined
}
