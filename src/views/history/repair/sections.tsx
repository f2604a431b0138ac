/*
 * Turns parts of a repair session into lists of facts. The components share one pattern: take the
 * texts from timelineViewables and the data from the session, return null when either is missing,
 * and hand FactsSection rows made of a fact, a value and mostly a mark. Props are spread first and
 * the section's own texts after them, so the later ones win on equal names. Sections that can be
 * shared send a shareSession event, in some cases with parameters for the message template. Each
 * component calls its style hook before any early return, as hooks must run in the same order on
 * every render.
 */
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { TimelineSession } from '#contracts/history'
import { fullName } from '#shared'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { getRepairReferenceValue, getResultIndicationIcon, mobileAttributes } from '../model/session-facts.ts'
import { FactsSection } from './facts-section.tsx'

/**
 * Fixed marks for cases where the configured icons don't decide. Warranty uses both directly,
 * SubmissionOption only this one and only when no testPassed icon is configured.
 */
const pass: IconDescriptor = { icon: 'check_circle', iconType: 'material' }
const fail: IconDescriptor = { icon: 'cancel', iconType: 'material' }

/** What the repair shop was asked for. */
export function RepairTicket(props: TimelineSectionProps) {
  const { session, timelineViewables, reportOptions, icons, event } = props
  const { classes } = useRepairTicketStyles()
  const viewables = timelineViewables?.repairTicketInformation
  const { repairTicket: ticket, sessionInfo } = session
  if (!viewables || !ticket) return null
  const { status, referenceNumber, serviceTicketNumber } = viewables
  const { qorRef, deviceInfo } = ticket.input ?? {}
  // One mark, taken from the status of the ticket, is used for all three rows, so a failed ticket
  // also marks its reference numbers.
  const mark = getResultIndicationIcon(ticket.output?.status, icons.resultIndication)
  // These use || and not ??, so an empty string becomes 'n/a' too and the template gets no blank.
  const parameters = {
    MAKE: deviceInfo?.attributes?.make || 'n/a',
    MODEL: deviceInfo?.attributes?.model || 'n/a',
    TODAY: sessionInfo?.firstTime || 'n/a',
    REFCODE: qorRef || 'n/a',
  }
  // The phone number and IMEI are added only for the sendSms action. Other actions get undefined
  // there. A hidden service ticket number keeps its row in the list but loses its value.
  return (
    <FactsSection
      {...props}
      {...viewables}
      className={classes.root}
      reports={reportOptions?.repairTicket}
      onShare={({ id: actionId, action, templateId }) =>
        event('shareSession', {
          id: sessionInfo?.id ?? undefined,
          action,
          actionId,
          templateId,
          parameters,
          messagingParamsObject: action === 'sendSms' ? getExtraSmsParameters(session) : undefined,
        })
      }
      facts={[
        { fact: status, value: ticket.output?.status, mark },
        { fact: referenceNumber, value: getRepairReferenceValue(session, timelineViewables), mark },
        {
          fact: serviceTicketNumber,
          value: serviceTicketNumber.isHidden ? undefined : ticket.output?.partnerRef,
          mark,
        },
      ]}
    />
  )
}

/** A text message goes to the customer of the repair, whoever holds the phone. */
function getExtraSmsParameters({ customerInfo, deviceInfo }: TimelineSession) {
  // The number comes from the session's customerInfo alone, without the fallback to the ticket
  // that CustomerInformation has. Null turns into undefined on the way into the event.
  const { imei } = mobileAttributes(deviceInfo)?.standardIdentifiers ?? {}
  return { msisdn: { value: customerInfo?.contact?.phone ?? undefined }, imei: { value: imei ?? undefined } }
}

/** Where the phone was handed in. The history may know no more than the store's number and address. */
export function StoreLocatorInfo(props: TimelineSectionProps) {
  const { session, timelineViewables, reportOptions, event } = props
  const { classes } = useStoreLocatorInfoStyles()
  const viewables = timelineViewables?.storeLocatorInformation
  const store = session.storeLocatorInfo
  if (!viewables || !store) return null
  const { address, storeId, email, msisdn, storeName } = store
  // Built from the store record itself. LOCNAME does not fall back to the store's number as the
  // visible row does, so a store known only by number is sent as 'n/a'.
  const parameters = {
    LOCATION: address || 'n/a',
    LOCCELLNUM: msisdn || 'n/a',
    LOCNAME: storeName || 'n/a',
    LOCWEB: email || 'n/a',
  }
  // Every report option is switched on here, because the false written after the spread overrides
  // whatever the option carried. A session without a store never gets this far.
  return (
    <FactsSection
      {...props}
      {...viewables}
      className={classes.root}
      reports={reportOptions?.storeLocatorInfo?.map(option => ({ ...option, disableReportOption: false }))}
      onShare={({ action, templateId }) =>
        event('shareSession', { id: session.sessionInfo?.id ?? undefined, action, templateId, parameters })
      }
      facts={[
        { fact: viewables.storeName, value: storeName || storeId },
        { fact: viewables.msisdn, value: msisdn },
        { fact: viewables.email, value: email },
        { fact: viewables.address, value: address },
      ]}
    />
  )
}

/** Whose phone it is, and where it goes back to. */
export function CustomerInformation(props: TimelineSectionProps) {
  const { session, timelineViewables, icons } = props
  const { classes } = useCustomerInformationStyles()
  const viewables = timelineViewables?.customerInformation
  // The fallback takes a whole customer and never mixes two. If the session's customerInfo exists
  // but lacks an address, the ticket's address is not borrowed and the section stays away.
  const { contact, address } = session.customerInfo ?? session.repairTicket?.input?.customerInfo ?? {}
  if (!viewables || !contact || !address) return null
  const { firstName, email, phone } = contact
  const name = fullName(contact) || firstName
  // A name of 'N/A' alone doesn't make a customer. With an email or a phone number beside it the
  // section is still drawn, name included.
  if (name === 'N/A' && !email && !phone) return null
  // The passed mark stands on each row whatever its value, since nothing is judged here.
  const mark = icons.resultIndication?.testPassed
  return (
    <FactsSection
      {...props}
      {...viewables}
      className={classes.root}
      facts={[
        { fact: viewables.name, value: name, mark },
        { fact: viewables.msisdn, value: phone, mark },
        { fact: viewables.email, value: email, mark },
        { fact: viewables.address, value: address, mark },
      ]}
    />
  )
}

/** How the phone was handed in. */
export function SubmissionOption(props: TimelineSectionProps) {
  const { session, timelineViewables, reportOptions, icons, event } = props
  const { classes } = useSubmissionOptionStyles()
  const viewables = timelineViewables?.submissionOption
  const { submissionOption } = session
  if (!viewables || !submissionOption) return null
  const { captions, submissionOptionCaption: caption, submissionOptionIcon: icon } = viewables
  // Report options without a templateId are dropped, as the event for this section identifies its
  // message by template and sends no parameters.
  return (
    <FactsSection
      {...props}
      {...viewables}
      className={classes.root}
      reports={reportOptions?.submissionOption?.filter(({ templateId }) => templateId)}
      onShare={({ action, templateId }) =>
        event('shareSession', { id: session.sessionInfo?.id ?? undefined, action, templateId })
      }
      facts={[
        {
          fact: { caption, icon },
          value: captions[submissionOption.submissionOptionId ?? ''],
          mark: icons.resultIndication?.testPassed ?? pass,
        },
      ]}
    />
  )
}

/** The code that the customer has for the check of their phone. */
export function ReferenceCode(props: TimelineSectionProps) {
  const { session, timelineViewables, icons } = props
  const { classes } = useReferenceCodeStyles()
  const { captions, icons: ownIcons } = timelineViewables?.eligibility ?? {}
  const reference = session.eligibility?.customerReference
  // The title is required along with the code. A configuration without that caption switches the
  // section off.
  if (!reference || !captions?.referenceCodeSectionTitle) return null
  return (
    <FactsSection
      {...props}
      title={captions.referenceCodeSectionTitle}
      description={captions.referenceCodeSectionDescription}
      className={classes.root}
      facts={[
        {
          fact: { caption: captions.referenceCodeCaption, icon: ownIcons?.referenceCodeIcon },
          value: reference,
          mark: icons.resultIndication?.testPassed,
        },
      ]}
    />
  )
}

/** Who pays for the repair, and why. */
export function Warranty(props: TimelineSectionProps) {
  const { session, timelineViewables } = props
  const { classes } = useWarrantyStyles()
  const viewables = timelineViewables?.warrantyInformation
  if (!viewables || !session.warranty) return null
  const { inWarranty, deviceStateByEligibilityResult } = session.warranty
  // True only when the phone is in warranty and its state was also recorded. Without a recorded
  // state, the eligibility result has no say in the text or the mark.
  const isJudged = Boolean(inWarranty && deviceStateByEligibilityResult)
  const isWorking = session.eligibility?.summary?.result === 'Eligible'
  const { inWarrantyResult: results, inWarrantyCaption, outWarrantyReasonCaption, warrantyIcon: icon } = viewables
  const judged = isWorking ? results.working : results.nonWorking
  // Out of warranty gives fail. In warranty without a recorded state gives pass and the plain
  // inWarranty text. In warranty with a state, the eligibility result decides: 'Eligible' gives
  // pass and the working text, while anything else, a missing summary included, gives fail and the
  // nonWorking text.
  const mark = inWarranty && (!isJudged || isWorking) ? pass : fail
  return (
    <FactsSection
      {...props}
      {...viewables}
      className={classes.root}
      facts={[
        {
          fact: { caption: inWarrantyCaption, icon },
          value: isJudged ? judged : inWarranty ? results.inWarranty : results.outWarranty,
          mark,
        },
        { fact: { caption: outWarrantyReasonCaption, icon }, value: results.outWarrantyReason, mark },
      ]}
    />
  )
}

// Themes reach each section by its name.
const useRepairTicketStyles = makeStyles({ name: 'RepairTicket' })({ root: {} })
const useStoreLocatorInfoStyles = makeStyles({ name: 'StoreLocatorInfo' })({ root: {} })
const useCustomerInformationStyles = makeStyles({ name: 'CustomerInformation' })({ root: {} })
const useSubmissionOptionStyles = makeStyles({ name: 'SubmissionOption' })({ root: {} })
const useReferenceCodeStyles = makeStyles({ name: 'ReferenceCode' })({ root: {} })
const useWarrantyStyles = makeStyles({ name: 'Warranty' })({ root: {} })
