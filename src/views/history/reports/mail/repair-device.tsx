/*
 * Draws the parts of a repair mail that concern the phone itself: its identity, the outcome of
 * flashing its software, and its measured health. Each section takes the props of the whole mail
 * and picks its own piece of the session, with captions from the strings or the viewables. The
 * health section is the most involved: it groups results by category, joins each with its entry,
 * and splits them by type into lines of text and a row of round badges.
 */
import { type Palette, useTheme } from '@mui/material'
import type { HealthcheckResult } from '#contracts/history'
import { SessionStatus, TimelineSeverityLevel } from '#shared'
import { maskImei } from '../../model/session-facts.ts'
import { byCategory } from '../../parts/category-list.tsx'
import { cell, MailFact, MailLine, MailPicture, MailRule, MailTitle } from './parts.tsx'
import type { RepairMailProps } from './repair-mail.tsx'

/** Which phone it is, by the name that customers know. */
export function DeviceInfoSection({ session, strings, timelineViewables }: RepairMailProps) {
  const { attributes } = session.deviceInfo ?? {}
  // Without attributes the section goes away, title included.
  if (!attributes) return null
  const { make, nickname, imageURL, standardIdentifiers } = attributes
  const { caption } = strings.deviceInfo
  const { imei } = standardIdentifiers ?? {}
  // The picture's cell is left out if there is no image, and the facts then take the full width.
  // Its alternative text is empty, as make and model stand beside it. The IMEI is shown only in
  // masked form.
  return (
    <>
      <MailTitle html={timelineViewables.sectionFriendlyName?.device_details} />
      <MailLine>
        {imageURL && (
          <td style={{ ...cell, width: '39%' }}>
            <img src={imageURL} width={150} alt="" />
          </td>
        )}
        <td style={cell}>
          <MailFact caption={caption.make} value={make} />
          <MailFact caption={caption.model} value={nickname} />
          {imei && <MailFact caption={caption.standardIdentifiers.imei} value={maskImei(imei)} />}
        </td>
      </MailLine>
    </>
  )
}

/** Which system the phone had, and which it has now. */
export function FlashSessionSection({ session, strings: { flash = {} }, timelineViewables }: RepairMailProps) {
  const { error, text } = useTheme().palette
  const { preOsVersion, postOsVersion } = session.flashInfo ?? {}
  // Only Success counts. Any other state, or none at all, shows the failure text in the error
  // colour.
  const hasSucceeded = session.sessionInfo?.state === SessionStatus.Success
  // A prefix "OS" and the number 14 give "OS 14"; without a number the result is "OS N/A". The
  // prefix defaults to an empty text, so that "undefined" is never printed.
  const version = (prefix = '', number: string | null | undefined) => `${prefix} ${number || 'N/A'}`
  return (
    <>
      <MailTitle html={timelineViewables.sectionFriendlyName?.device_details} />
      <MailFact
        caption={flash.resultTitle}
        value={hasSucceeded ? flash.successResult : flash.failureResult}
        colour={hasSucceeded ? text.secondary : error.main}
      />
      <MailFact caption={flash.deviceTitle} value={version(flash.devicePrefix, preOsVersion)} />
      <MailFact caption={flash.softwareTitle} value={version(flash.softwarePrefix, postOsVersion)} />
    </>
  )
}

/** What was measured: facts as lines, and below them the values that have a colour. */
export function HealthcheckSection({ session, icons, timelineViewables }: RepairMailProps) {
  const { palette } = useTheme()
  const entries = timelineViewables.healthcheck?.entries ?? []
  // Pairs each category with the session's results that belong to it.
  const categories = byCategory(timelineViewables.categories, session.healthcheck)
  return categories.map(({ category, own }, index) => {
    // Finds the results of this category whose entry has the wanted type. The type is part of the
    // search, so a result with an entry of another type is left out. The entry is spread last, and
    // its fields win where both have the same name.
    const ofType = (wanted: string) =>
      own.flatMap(result => {
        const entry = entries.find(({ id, type }) => id === result.testId && type === wanted)
        return entry ? [{ ...result, ...entry }] : []
      })
    // Results of type Details become lines, and those of type Gauges become cells side by side in
    // one table row. Other types are not drawn. The rule stands between categories only, so the
    // last one has none.
    return (
      <div key={category.id}>
        <div style={{ padding: '8px 0', fontSize: 17, fontWeight: 700 }}>
          <MailPicture icon={icons.categoryIcons?.[category.id]} size={24} isRound /> {category.title}
        </div>
        {ofType('Details').map(({ id, caption, value }) => (
          <div key={id} style={{ paddingLeft: 32 }}>
            <span style={{ fontWeight: 700, color: palette.primary.main }}>{caption}</span>{' '}
            <bdi>{String(value ?? '')}</bdi>
          </div>
        ))}
        <MailLine style={{ textAlign: 'center' }}>
          {ofType('Gauges').map(({ id, caption, value, icon, severity }) => (
            <td key={id} style={{ ...cell, padding: 8 }}>
              <div style={{ ...badge, border: `4px solid ${severityColour(palette, severity)}` }}>
                <MailPicture icon={icon} size={32} />
              </div>
              <div style={{ fontWeight: 700 }}>
                <bdi>{String(value ?? '')}</bdi>
              </div>
              {caption}
            </td>
          ))}
        </MailLine>
        {index < categories.length - 1 && <MailRule />}
      </div>
    )
  })
}

/**
 * With border-box the 4 pixel border lies inside the 40 pixels, which leaves 40 - 2 × 4 = 32, the
 * size of the picture drawn in it. The const assertion keeps values such as 'border-box' as
 * literal types, which a style needs.
 */
const badge = {
  boxSizing: 'border-box',
  width: 40,
  height: 40,
  margin: '0 auto',
  borderRadius: '50%',
  overflow: 'hidden',
} as const

function severityColour(palette: Palette, severity: HealthcheckResult['severity']): string {
  const { Blocker, Critical, Major, Minor } = TimelineSeverityLevel
  // Keyed by the values of the levels, so a severity can be looked up directly.
  const colours: Partial<Record<string, string>> = {
    [Blocker]: palette.info.main,
    [Critical]: palette.error.main,
    [Major]: palette.warning.main,
    [Minor]: palette.success.main,
  }
  // A missing severity, or a level outside these four, gets the colour of something disabled.
  return colours[severity ?? ''] ?? palette.action.disabled
}
