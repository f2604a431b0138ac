/*
 * Draws the factual top of a paper report: title, date and scannable code, then the phone, then
 * the circumstances of the session. The sections share the same report props but not each other's
 * results, and each picks captions from the configuration and values from the session or the
 * answers to its questions. Pairs of caption and value go to FactTable, which does the drawing.
 * The phone and session sections return nothing at all when they have nothing to tell, so their
 * closing rule disappears too.
 */
import { makeStyles } from 'tss-react/mui'
import { fullName } from '#shared'
import { ScannableCode } from '../../../widgets/codes/scannable-code.tsx'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'
import { Title } from '../../parts/title.tsx'
import type { ReportProps } from '../report.ts'
import { FactTable } from './parts.tsx'

/** What a report is about, and the code by which others find the session. */
export function SessionReportHeader({ date, icons, strings: { title, subtitle }, questions }: ReportProps) {
  const { classes } = useHeaderStyles()
  // The code is the answer to the question with the id 'reference_code'. An unanswered or unasked
  // question leaves just the logo and the date in that row.
  const code = questions.find(({ questionId }) => questionId === 'reference_code')?.answer?.answerText
  return (
    <header className={`avoidBreak ${classes.root}`}>
      <div className={classes.logoBarcodeWrapper}>
        <Icon icon={icons.logo} classesIcon={classes.logo} />
        <span>{date}</span>
        {code && <ScannableCode code={code} presentationMethod="qr" showCode />}
      </div>
      <div className={classes.titles}>
        <Markup component="h1" className={classes.title} html={title} />
        <Markup component="p" className={classes.subtitle} html={subtitle} />
      </div>
      <hr />
    </header>
  )
}

/** The phone and, where it is known, whose it is. */
export function DeviceInformation({ session, strings, timelineViewables, hideCarrier }: ReportProps) {
  const { classes } = useDeviceStyles()
  const { attributes } = session.deviceInfo ?? {}
  // Without attributes there is no phone to describe, and the customer's name isn't shown either,
  // as it is part of the same tables.
  if (!attributes) return null
  // Nested values and those that need formatting are taken out by name; phone keeps the remaining
  // plain ones.
  const { imageURL, standardIdentifiers, sim, capacityGB, ramCapacity, ...phone } = attributes
  const { caption } = strings.deviceInfo
  // Only the first SIM is considered. Hiding the carrier removes the value and leaves the caption
  // in the list of facts.
  const carrier = hideCarrier ? undefined : sim?.[0]?.mobileNetwork?.carrierName
  // The client's own make and model go before the general ones, also when they are empty strings,
  // because of ||. Memory is converted before it is compared: 8 gives "8 GB", while 0 or a missing
  // value gives false instead of a misleading "0 GB". A session without a contact passes an empty
  // object to fullName.
  return (
    <>
      <div className={classes.root}>
        {imageURL && <img src={imageURL} alt="" className={classes.picture} />}
        <FactTable
          facts={[
            { caption: caption.make, value: phone.clientMake || phone.make },
            { caption: caption.nickname, value: phone.nickname },
            { caption: caption.standardIdentifiers.imei, value: standardIdentifiers?.imei },
            {
              caption: timelineViewables.customerInformation?.name.caption,
              value: fullName(session.customerInfo?.contact ?? {}),
            },
            { caption: caption.sim.mobileNetwork.carrier, value: carrier },
          ]}
        />
        <FactTable
          facts={[
            { caption: caption.model, value: phone.clientModel || phone.model },
            { caption: caption.capacityGB, value: capacityGB && `${capacityGB} GB` },
            { caption: caption.ramCapacity, value: Number(ramCapacity) > 0 && `${ramCapacity} GB` },
            { caption: caption.color, value: phone.color },
            { caption: caption.standardIdentifiers.serialNumber, value: standardIdentifiers?.serialNumber },
            { caption: caption.osVersion, value: phone.osVersion },
          ]}
        />
      </div>
      <hr />
    </>
  )
}

/** Where and when the session took place, and why. */
export function SessionInformationSection(props: ReportProps) {
  const { date, questions, session, strings, timelineViewables, forceShowStoreId = false } = props
  // Called ahead of the return for sessions without facts, as hooks must not be skipped.
  const { classes } = useSessionStyles()
  const { sessionInfo: captions } = strings
  const { storeId, storeName, address } = session.sessionInfo?.channelDetails ?? {}
  const store = timelineViewables.storeLocatorInformation
  // Gives undefined for a question that wasn't asked or has no answer, which then counts as a fact
  // without value.
  const answerTo = (id: string) => questions.find(({ questionId }) => questionId === id)?.answer?.answerText
  // Built once because it can go in either of two places below.
  const storeFact = { caption: store?.storeId.caption, value: storeId }
  // The store id appears at most once. If forced it leads the list; otherwise it follows the
  // country and stands in for a missing store name. A store with both name and id thus shows the
  // name alone unless forced. In the last four facts the caption doubles as a switch: without a
  // configured caption the value is dropped too, even if the session has one.
  const facts = [
    ...(forceShowStoreId ? [storeFact] : []),
    { caption: store?.storeName.caption, value: storeName },
    { caption: store?.address.caption, value: address?.country },
    ...(storeName || forceShowStoreId ? [] : [storeFact]),
    { caption: captions?.sessionDate, value: captions?.sessionDate && date },
    { caption: captions?.customerComplaint, value: captions?.customerComplaint && answerTo('customer_complaint') },
    { caption: captions?.repObservation, value: captions?.repObservation && answerTo('rep_complaint') },
    { caption: captions?.referenceCode, value: captions?.referenceCode && session.eligibility?.customerReference },
  ]
  // A caption alone is not worth a section, so at least one fact must have a value.
  if (!facts.some(({ value }) => value)) return null
  return (
    <section className={`avoidBreak ${classes.root}`}>
      {captions?.sessionInfoSectionTitle && <Title title={captions.sessionInfoSectionTitle} />}
      <FactTable facts={facts} />
      <hr />
    </section>
  )
}

/**
 * The logo is limited in both directions, so a wide or a tall one shrinks to fit within 85 by 85.
 */
const useHeaderStyles = makeStyles({ name: 'SessionReportHeader' })(({ palette, spacing }) => ({
  root: { paddingTop: spacing(2) },
  logoBarcodeWrapper: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: spacing(3) },
  logo: { maxWidth: 85, maxHeight: 85 },
  titles: { marginTop: spacing(3), textAlign: 'center' },
  title: { margin: 0, fontSize: 44, lineHeight: 1.2, fontWeight: 700, color: palette.primary.main },
  subtitle: { margin: spacing(1, 0, 0), fontSize: 24 },
}))

/**
 * Maximum sizes keep a large picture from crowding out the two tables beside it, without enlarging
 * a small one.
 */
const useDeviceStyles = makeStyles({ name: 'DeviceInformation' })(({ spacing }) => ({
  root: { display: 'flex', alignItems: 'center', gap: spacing(5) },
  picture: { maxWidth: 160, maxHeight: 200 },
}))

const useSessionStyles = makeStyles({ name: 'SessionInformationSection' })({ root: {} })
