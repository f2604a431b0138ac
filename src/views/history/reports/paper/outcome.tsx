/*
 * Lays out how a repair, transfer or wipe went, using the section components of the mail reports
 * as building blocks. The texts of the viewables are first copied with their titles blanked, and
 * the blocks get these copies, so that a heading is written here once and not again inside the
 * block. A block appears only when it has both a title and something to show.
 */
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Title } from '../../parts/title.tsx'
import { wipeVerdict } from '../../sections/wipe.tsx'
import { TransferBlock, WipeBlock } from '../mail/device-blocks.tsx'
import { EligibilitySection, eligibilityRows } from '../mail/eligibility.tsx'
import { RepairTicketSection, ShippingSection } from '../mail/repair-facts.tsx'
import type { ReportProps } from '../report.ts'

/** How a repair, a transfer or a wipe went, in the blocks of the mail about it. */
export function Outcome(report: ReportProps) {
  const { classes } = useStyles()
  const { __typename: kind, eligibility, repairTicket, shippingInfo, transfer, wipe } = report.session
  const viewables = report.timelineViewables
  // The title of the page says it already.
  const isOnlyThat = kind === 'SessionTransfer' || kind === 'SessionWipe'
  // The keys have to be those of the viewables, which is why the repair ticket and the shipping
  // info go by longer names here.
  const named = {
    eligibility,
    repairTicketInformation: repairTicket,
    shippingInformation: shippingInfo,
    transfer,
    wipe,
  }
  // The headings are those of the page.
  const untitled = Object.fromEntries(
    Object.keys(named).map(name => {
      // What the viewables lack stays undefined and does not turn into an object with nothing but
      // an empty title.
      const known = viewables[name as keyof typeof named]
      return [name, known && { ...known, title: '' }]
    }),
  )
  // The blanked copies are spread last so that they win over the originals, and the report itself
  // stays unchanged.
  const props = { ...report, timelineViewables: { ...viewables, ...untitled, sessionFriendlyName: {} } }
  // A wipe session carries the facts of the wipe itself, other kinds have them in their wipe
  // field.
  const wiped = kind === 'SessionWipe' ? report.session : wipe
  const checks = eligibility && { ...props, timeline: eligibility }
  // Titles are read from the viewables of the report, since those in props are blank by now. The
  // order here is the order on the page.
  const blocks: [title: string | undefined, block: ReactNode][] = [
    [viewables.eligibility?.title, checks && eligibilityRows(checks).length > 0 && <EligibilitySection {...checks} />],
    [viewables.repairTicketInformation?.title, repairTicket && <RepairTicketSection {...props} />],
    [viewables.shippingInformation?.title, shippingInfo && <ShippingSection {...props} />],
    [viewables.transfer?.title, (transfer || kind === 'SessionTransfer') && <TransferBlock {...props} />],
    [viewables.wipe?.title, wiped && wipeVerdict(wiped) && <WipeBlock {...props} />],
  ]
  return blocks.map(
    ([title, block]) =>
      title &&
      block && (
        <section key={title} className={classes.part}>
          {!isOnlyThat && <Title title={title} />}
          <div className={classes.block}>{block}</div>
        </section>
      ),
  )
}

const useStyles = makeStyles({ name: 'Outcome' })(({ spacing, typography }) => ({
  part: { marginBottom: spacing(4), '& h2': { breakAfter: 'avoid' }, '& tr': { breakInside: 'avoid' } },
  /** Mails are written smaller, in the fonts of mail programs. */
  block: { zoom: 1.35, fontSize: 15, '& *': { fontFamily: `${typography.fontFamily} !important` } },
}))
