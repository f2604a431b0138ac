/*
 * Shows the shipment of a repair as facts, followed by its label when there is one. Shipping reads
 * the shipping data and turns the base64 label into a file address, and Label uses both forms: the
 * base64 text for the embedded preview and the address for the button. What Label offers depends
 * on whether the browser shows PDF files and on what sharedComputerContext says about opening
 * pages.
 */
import { use } from 'react'
import { makeStyles } from 'tss-react/mui'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { base64ToBlob, useFileAddress } from '../../widgets/phone/blobs.ts'
import { sharedComputerContext } from '../../widgets/phone/shared-computer-context.ts'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { getResultIndicationIcon } from '../model/session-facts.ts'
import { ResultLine } from '../parts/category-list.tsx'
import { FactsSection } from './facts-section.tsx'

const pdf = 'application/pdf'

/** How the phone travels to its repair, with the label for the parcel. */
export function Shipping({
  timeline,
  ...props
}: TimelineSectionProps & { timeline: TimelineSectionProps['session'][] }) {
  const { timelineViewables, icons } = props
  const { classes } = useStyles()
  const viewables = timelineViewables?.shippingInformation
  // Only the first session counts. The timeline is taken out of the props above, so FactsSection
  // does not receive it.
  const { input, output } = timeline[0]?.shippingInfo ?? {}
  const label = output?.shippingLabel
  // Stays above the early return, because a hook may not be skipped on some renders. The address
  // can be undefined, with no label or while the conversion is still running.
  const pdfLabel = useFileAddress(label, async () => (label ? base64ToBlob(label, pdf) : undefined))
  if (!viewables || !output) return null
  const mark = getResultIndicationIcon(output.status, icons.resultIndication)
  return (
    <FactsSection
      {...props}
      {...viewables}
      className={classes.root}
      facts={[
        { fact: viewables.shipmentStatus, value: output.status, mark },
        { fact: viewables.serviceType, value: input?.serviceType, mark },
        { fact: viewables.shipmentProvider, value: input?.shipmentProvider, mark },
        { fact: viewables.trackingId, value: output.trackingId, mark },
        { fact: viewables.pickupLocation, value: input?.pickupLocation?.address, mark },
        { fact: viewables.dropOffLocation, value: input?.dropOffLocation?.address, mark },
      ]}
    >
      {label && (
        <ResultLine>
          <span className={classes.label}>
            <Label {...props} label={label} pdfLabel={pdfLabel} title={viewables.trackingId.caption} />
          </span>
        </ResultLine>
      )}
    </FactsSection>
  )
}

interface LabelProps extends TimelineSectionProps {
  label: string
  pdfLabel: string | undefined
  title: string | undefined
}

/** Web views of phones open no documents. There the label is a file to take along. */
function Label({
  label,
  pdfLabel,
  title,
  minimalView,
  hideRegenerateWaybillButton,
  strings,
  timelineViewables,
}: LabelProps) {
  const { classes } = useStyles()
  // Compared with false on purpose: browsers that don't know this property return undefined and
  // are treated as able to show a PDF.
  const canShow = navigator.pdfViewerEnabled !== false
  const opensPages = use(sharedComputerContext)
  // Where no preview is possible the button is the only way to the label, so it appears even in
  // the minimal view or when hidden by configuration. With a preview, either of those two settings
  // removes it. Both cases need a finished address.
  const isOffered = pdfLabel && (!canShow || (!minimalView && !hideRegenerateWaybillButton))
  // A new tab needs both a PDF viewer and a context that allows pages. Otherwise the same address
  // is downloaded as label.pdf.
  const target = canShow && opensPages ? { target: '_blank', rel: 'noreferrer' } : { download: 'label.pdf' }
  return (
    <>
      {canShow && <iframe className={classes.frame} title={title} src={`data:${pdf};base64,${label}`} />}
      <Icon icon={timelineViewables?.shippingInformation?.shippingLabel} classesIcon={classes.icon} />
      {isOffered && (
        <CustomMuiButton variant="contained" href={pdfLabel} {...target}>
          {strings.regenerateWayBillButtonCaption}
        </CustomMuiButton>
      )}
    </>
  )
}

const useStyles = makeStyles({ name: 'Shipping' })(({ palette, shape, spacing }) => ({
  root: {},
  label: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(1.5) },
  icon: { flex: 'none', color: palette.primary.main, fontSize: 28 },
  frame: {
    width: '100%',
    height: 280,
    border: `1px solid ${palette.divider}`,
    borderRadius: shape.borderRadius,
  },
}))
