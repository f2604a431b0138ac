/*
 * Turns what is known around a repair, such as customer, ticket, shipping, store and warranty,
 * into titled tables of facts. Each section checks that both its captions and its data are there,
 * and returns null otherwise. It then pairs captions with values and hands the pairs to one shared
 * function, which maps them to the rows of the general report table. Sections differ in how they
 * treat a missing value: some write N/A, some keep the row empty, and one drops it.
 */
import type { ReactNode } from 'react'
import type { AddressAndContact, NamedFact, TimelineAddress } from '#contracts/history'
import { fullName } from '#shared'
import { getRepairReferenceValue } from '../../model/session-facts.ts'
import { type GeneralReportRow, GeneralReportSection } from './eligibility.tsx'
import { MailText } from './parts.tsx'
import type { RepairMailProps } from './repair-mail.tsx'

/**
 * The caption with its icon and marks comes first, then what is known, then an optional line below
 * the name.
 */
type Fact = [fact: NamedFact, value: ReactNode, description?: string | undefined]

function FactsSection({ title = '', facts }: { title?: string | undefined; facts: Fact[] }) {
  const data = facts.map(
    ([{ icon, caption = '', statusIndication, severity }, value, description]): GeneralReportRow => {
      // The indication may be a plain address or a descriptor that holds one.
      const mark = typeof statusIndication === 'string' ? statusIndication : statusIndication?.icon
      // Only pictures are passed on. For a glyph the icon stays undefined, and the table leaves
      // out its cell.
      return {
        icon: icon?.iconType === 'uri' ? icon.icon : undefined,
        name: caption,
        value,
        description,
        mark,
        severity,
      }
    },
  )
  return <GeneralReportSection title={title} data={data} />
}

/** Whose phone it is. */
export function CustomerInfoSection({
  customer,
  timelineViewables: { customerInformation: viewables },
}: RepairMailProps & { customer: AddressAndContact | undefined }) {
  const { address, contact } = customer ?? {}
  // Address and contact are both required: a customer with only one of them isn't shown.
  if (!viewables || !address || !contact) return null
  const { firstName, lastName, email, phone } = contact
  // When both names are the placeholder N/A and there is neither email nor phone, the section is
  // dropped, even if an address is known. A phone number alone is enough to keep it.
  if (firstName === 'N/A' && lastName === 'N/A' && !email && !phone) return null
  // Checking with satisfies keeps the captions' own types, from which the description is read
  // below. If fullName gives nothing, first and last name are joined with a space.
  const facts = [
    [viewables.name, fullName(contact) || [firstName, lastName].join(' ')],
    [viewables.msisdn, phone],
    [viewables.email, email],
    [viewables.address, concatAddress(address)],
  ] satisfies Fact[]
  // Only here do the captions bring a description, which is added as the third member of each
  // fact.
  return <FactsSection title={viewables.title} facts={facts.map(([fact, value]) => [fact, value, fact.description])} />
}

/** What the repair shop was asked for, and by which numbers it is known. */
export function RepairTicketSection({ session, timelineViewables }: RepairMailProps) {
  const viewables = timelineViewables.repairTicketInformation
  const { repairTicket: ticket } = session
  if (!viewables || !ticket) return null
  // A ticket without output still gets its rows, with N/A as values.
  const { status, partnerRef } = ticket.output ?? {}
  const { referenceNumber, serviceTicketNumber } = viewables
  const reference = getRepairReferenceValue(session, timelineViewables)
  // If no key is set for the reference, its value stays empty. N/A is kept for a key that is set
  // but leads to no value.
  const facts: Fact[] = [
    [viewables.status, status || 'N/A'],
    [referenceNumber, referenceNumber.useRefKey === undefined ? '' : reference || 'N/A'],
  ]
  // The service ticket number is added last, and only if the viewables don't hide it.
  if (!serviceTicketNumber.isHidden) facts.push([serviceTicketNumber, partnerRef || 'N/A'])
  return <FactsSection title={viewables.title} facts={facts} />
}

/** How the phone travels. */
export function ShippingSection({ session, timelineViewables }: RepairMailProps) {
  const viewables = timelineViewables.shippingInformation
  const { shippingInfo: shipping } = session
  if (!viewables || !shipping) return null
  const { shipmentProvider, pickupLocation, dropOffLocation } = shipping.input ?? {}
  // Rows without a value are kept, so the table has the same five rows at any stage of the
  // shipping.
  const facts: Fact[] = [
    [viewables.shipmentStatus, shipping.output?.status],
    [viewables.shipmentProvider, shipmentProvider],
    [viewables.trackingId, shipping.output?.trackingId],
    [viewables.pickupLocation, concatAddress(pickupLocation?.address)],
    [viewables.dropOffLocation, concatAddress(dropOffLocation?.address)],
  ]
  return <FactsSection title={viewables.title} facts={facts} />
}

/** Where the phone was handed in. */
export function StoreLocatorSection({ session, timelineViewables }: RepairMailProps) {
  const viewables = timelineViewables.storeLocatorInformation
  const { storeLocatorInfo: store } = session
  if (!viewables || !store) return null
  // The store's id stands in for a missing name.
  const facts: Fact[] = [
    [viewables.storeName, store.storeName || store.storeId],
    [viewables.address, store.address],
    [viewables.msisdn, store.msisdn],
    [viewables.email, store.email],
  ]
  // Unlike in shipping, facts without a value are dropped here. The title remains even if no fact
  // is left.
  return <FactsSection title={viewables.title} facts={facts.filter(([, value]) => value)} />
}

/** Who pays, and why. */
export function WarrantySection({ session, timelineViewables }: RepairMailProps) {
  const viewables = timelineViewables.warrantyInformation
  const { warranty } = session
  if (!viewables || !warranty) return null
  const { inWarrantyResult: results, warrantyIcon: icon } = viewables
  // The result is a caption that may hold markup, so it is drawn by MailText. A warranty flag that
  // is missing reads as out of warranty.
  const facts: Fact[] = [
    [
      { caption: viewables.inWarrantyCaption, icon },
      <MailText key="result" html={warranty.inWarranty ? results.inWarranty : results.outWarranty} />,
    ],
  ]
  // A reason is considered only when out of warranty; one that comes with a valid warranty is
  // ignored.
  const reason = warranty.inWarranty ? undefined : warranty.outOfWarrantyReasonText
  if (reason) facts.push([{ caption: viewables.outWarrantyReasonCaption, icon }, reason])
  return <FactsSection title={viewables.title} facts={facts} />
}

/** How the phone was handed in. */
export function SubmissionOptionSection({ session, timelineViewables }: RepairMailProps) {
  const viewables = timelineViewables.submissionOption
  const { submissionOption: chosen } = session
  if (!viewables || !chosen) return null
  const { captions, submissionOptionCaption, submissionOptionIcon: icon } = viewables
  // The captions are keyed by the option's id. An option without a caption is shown by its
  // reporting name, as plain text.
  const caption = captions[chosen.submissionOptionId ?? '']
  const value = caption ? <MailText html={caption} /> : chosen.reportingName
  return <FactsSection title={viewables.title} facts={[[{ caption: submissionOptionCaption, icon }, value]]} />
}

/** On one line. */
function concatAddress(address: TimelineAddress | null | undefined): string {
  const { city, stateOrProvinceCode, country, postalCode, comments, street } = address ?? {}
  // Empty parts are removed before joining, so no stray commas appear. Street lines "A 1" and "",
  // city "B" and country "C" give "A 1, B, C". A missing address gives an empty text.
  return [...(street ?? []), city, stateOrProvinceCode, postalCode, country, comments].filter(Boolean).join(', ')
}
