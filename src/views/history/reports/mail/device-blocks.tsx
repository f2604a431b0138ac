/*
 * Renders the phone, transfer and wipe parts of a report as mail markup with inline styles. Each
 * block takes the same MailProps, picks its texts from strings and timelineViewables, and closes
 * with a rule. A transfer or wipe can be the session itself or a part of another session, so those
 * blocks first settle which object to read, and return null when data or texts are missing. IMEI
 * numbers pass through maskImei before they are printed.
 */
import { useTheme } from '@mui/material'
import type { MobileDeviceAttributes, ReportStrings, TimelineDeviceInfo, TransferSession } from '#contracts/history'
import { SessionStatus } from '#shared'
import { maskImei } from '../../model/session-facts.ts'
import { isCertified, wipeVerdict } from '../../sections/wipe.tsx'
import { cell, MailFact, MailLine, MailPicture, MailRule, MailText, MailTitle, useTableRules } from './parts.tsx'
import type { MailProps } from './report-template-html.tsx'

/** The phone that the report is about. */
export function DeviceBlock({ session, strings, timelineViewables }: MailProps) {
  const attributes = session.deviceInfo?.attributes
  const { caption } = strings.deviceInfo
  const imei = attributes?.standardIdentifiers?.imei
  // Without an image the first cell is left out altogether, and the text cell has the row to
  // itself.
  return (
    <>
      <MailTitle html={timelineViewables.sectionFriendlyName?.device_details} />
      <MailLine style={useTableRules()}>
        {attributes?.imageURL && (
          <td style={{ ...cell, width: '39%' }}>
            <img src={attributes.imageURL} width={150} alt="" />
          </td>
        )}
        <td style={cell}>
          <div style={{ fontSize: 17, fontWeight: 700 }}>{attributes?.nickname}</div>
          <MailFact caption={caption.make} value={attributes?.make} />
          <MailFact caption={caption.model} value={attributes?.model} />
          {imei && <MailFact caption={caption.standardIdentifiers.imei} value={maskImei(imei)} />}
        </td>
      </MailLine>
      <MailRule />
    </>
  )
}

/** From which phone to which, and what was moved. */
export function TransferBlock({ session, strings, timelineViewables }: MailProps) {
  const { palette } = useTheme()
  const viewables = timelineViewables.transfer
  const isRepair = session.__typename === 'SessionRepairReturn'
  const isTransfer = session.transfer || session.__typename === 'SessionTransfer'
  // In a repair the transfer is nested, with its own sessionInfo and devices. Otherwise the
  // session itself carries those fields.
  const transfer: TransferSession | null | undefined = isRepair ? session.transfer : session
  if (!isTransfer || !transfer || !viewables) return null
  const { caption, icons } = viewables
  const moved = transfer.transferInfo?.dataTransfers ?? []
  const state = isRepair ? transfer.sessionInfo?.state : session.sessionInfo?.state
  // A repair whose transfer has no sessionInfo offers no state to read, so the counts decide: 10
  // available and 10 transferred is a success, 10 and 8 a failure. With no data types listed,
  // every returns true and the transfer counts as successful. In all other cases only the Success
  // state will do.
  const hasSucceeded =
    isRepair && !transfer.sessionInfo
      ? moved.every(({ available, totalTransferred }) => available === totalTransferred)
      : state === SessionStatus.Success
  const { transfer_from_caption: from, transfer_to_caption: to } = timelineViewables.sectionFriendlyName ?? {}
  // Printed above the title only when it is a string that differs from it, so the same words don't
  // appear twice.
  const name = timelineViewables.sessionFriendlyName?.Transfer
  const colour = hasSucceeded ? palette.success.main : palette.error.main
  // Holds the props common to both phones. It has no device key, so spreading it after
  // device={...} leaves that prop alone.
  const device = { strings, notAvailable: caption.notAvailable }
  return (
    <>
      {typeof name === 'string' && name !== viewables.title && <MailText html={name} style={{ fontWeight: 700 }} />}
      <MailTitle html={viewables.title} />
      <Device title={from} device={transfer.deviceInfo} {...device} />
      <div style={{ padding: '16px 0', textAlign: 'center', color: colour }}>
        <MailPicture icon={icons[hasSucceeded ? 'success' : 'failure']} />
        <MailText html={hasSucceeded ? caption.resultSuccess : caption.resultFailure} style={{ fontWeight: 700 }} />
      </div>
      <Device title={to} device={transfer.secondaryDeviceInfo} {...device} />
      <div style={{ marginTop: 16, textAlign: 'center' }}>
        {moved.map(({ dataType, available, totalTransferred }) => {
          if (!dataType) return null
          // The quotes are plain, so ${total} is literal text in the caption and not a template.
          // Only its first occurrence is replaced: '${total} found' becomes '12 found' for 12 and
          // '0 found' for null. A missing caption stays undefined.
          const line = (text: string, total: unknown) => text?.replace('${total}', () => String(total ?? 0))
          return (
            <div key={dataType} style={kindOfContent}>
              <MailPicture icon={icons[dataType]} size={35} />
              <MailText html={caption.dataTypes[dataType]} style={{ fontWeight: 700 }} />
              <MailText html={line(caption.available, available)} />
              <MailText html={line(caption.selected, available)} />
              <MailText html={line(caption.total, totalTransferred)} />
            </div>
          )
        })}
      </div>
      <MailRule />
    </>
  )
}

/** As many beside each other as there is room for. */
const kindOfContent = { display: 'inline-block', width: '32%', minWidth: 120, marginBottom: 16 }

interface DeviceProps {
  title: string | undefined
  device: TimelineDeviceInfo | null | undefined
  strings: ReportStrings
  notAvailable: string
}

function Device({ title, device, strings, notAvailable }: DeviceProps) {
  // An absent phone becomes an empty object, so the block keeps its rows and fills each with
  // notAvailable.
  const { make, model, standardIdentifiers, capacityGB }: MobileDeviceAttributes = device?.attributes ?? {}
  const { caption } = strings.deviceInfo
  const { imei } = standardIdentifiers ?? {}
  // Falsy values count as unknown: a capacity of 128 prints '128 GB', while 0 prints the
  // notAvailable text.
  return (
    <div>
      <MailText component="h3" html={title} />
      <MailFact caption={caption.make} value={make || notAvailable} />
      <MailFact caption={caption.model} value={model || notAvailable} />
      <MailFact caption={caption.standardIdentifiers.imei} value={imei ? maskImei(imei) : notAvailable} />
      <MailFact caption={caption.capacityGB} value={capacityGB ? `${capacityGB} GB` : notAvailable} />
    </div>
  )
}

/** Whether the phone was erased, and nothing on it can be restored. */
export function WipeBlock({ session, timelineViewables }: MailProps) {
  const viewables = timelineViewables.wipe
  // A wipe session is read directly, any other through its wipe field.
  const wipe = session.__typename === 'SessionWipe' ? session : session.wipe
  if (!wipe || !viewables) return null
  const { caption, icon } = viewables
  const result = wipeVerdict(wipe)
  // Without a verdict there is neither icon nor text to pick, as both are looked up by it, so the
  // whole block is left out, certificate line included.
  if (!result) return null
  return (
    <>
      <MailTitle html={viewables.title} />
      <div style={{ padding: '8px 0' }}>
        <MailPicture icon={icon.resultIcon[result]} size={60} />{' '}
        <MailText component="span" html={caption.result[result]} />
      </div>
      {isCertified(wipe) && (
        <div style={{ padding: '8px 0' }}>
          <MailPicture icon={icon.certificationIcon} size={30} /> <MailText component="span" html={caption.certified} />
        </div>
      )}
      <MailRule />
    </>
  )
}
