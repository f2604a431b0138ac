/*
 * Draws the first session of a timeline as a letter: a header band, a personal note, the blocks of
 * the session and a footer band. ReportTemplateHtml turns its input into report props once, and
 * the parts read from those, so they agree on date, icons and session. sessionBlocks only collects
 * the middle part and can be used without the frame around it. Health check results are grouped by
 * category here, while the other blocks come from neighbouring modules. Layout relies on table
 * cells with inline styles.
 */
import { type Palette, useTheme } from '@mui/material'
import type { CSSProperties, ReactNode } from 'react'
import type { HealthcheckResult, ShareableReportInput, TimelineSession } from '#contracts/history'
import { TimelineSeverityLevel as Level } from '#shared'
import { byCategory } from '../../parts/category-list.tsx'
import { type ReportProps, reportProps } from '../report.ts'
import { DeviceBlock, TransferBlock, WipeBlock } from './device-blocks.tsx'
import { diagnosticsBlocks } from './diagnostics.tsx'
import { EligibilitySection, StackedColumns } from './eligibility.tsx'
import {
  cell,
  lineEnd,
  MailLine,
  MailParts,
  MailPicture,
  MailRule,
  MailText,
  MailTitle,
  useTableRules,
} from './parts.tsx'
import { RepairTicketSection, ShippingSection } from './repair-facts.tsx'

/** What each part of the mail is drawn from. */
export interface MailProps extends ShareableReportInput {
  /**
   * The one session that the parts describe, so that none of them has to pick it from the
   * inherited timeline again.
   */
  session: TimelineSession
}

/** The report of a session as a mail. Unless it stays on the screen it is drawn out of sight. */
export function ReportTemplateHtml(props: ShareableReportInput) {
  // Both hooks have to run before the early return below, as React expects the same hooks on each
  // render. sessionBlocks is called after that return, so it gets the table rules as an argument
  // instead of calling the hook itself.
  const { palette } = useTheme()
  const tableRules = useTableRules()
  const [session] = props.timeline
  if (!session) return null
  const report = reportProps(props, session)
  // Header and Footer have to stay first and last, because the padding further down is chosen by
  // place.
  const parts = [
    <Header key="header" {...report} />,
    <Note key="note" {...report} />,
    ...sessionBlocks(report, tableRules),
    <Footer key="footer" {...report} />,
  ]
  const look = { maxWidth: 750, overflow: 'hidden', font: '15px/1.5 Arial' }
  // The remainder is 0 for the first and the last place alone: if last is 4, places 0 and 4 get no
  // padding, and places 1 to 3 get 35px at the sides. Header and Footer put those 35px into their
  // own cells, so their backgrounds reach the edges while their text lines up with the rest.
  return (
    <div id="generated-report" style={{ display: props.presentEmail ? 'block' : 'none' }}>
      {props.presentEmail && <StackedColumns />}
      <MailParts
        parts={parts}
        style={{ ...look, color: palette.text.primary, background: palette.background.default }}
        // The first and the last are bands from side to side.
        padding={(place, last) => (place % last === 0 ? 0 : '0 35px')}
      />
    </div>
  )
}

/** What a session came to, whatever kind it is. */
export function sessionBlocks(report: ReportProps, tableRules: CSSProperties | undefined): ReactNode[] {
  // Here session is what the report is about, and checked is where its tests and health check are
  // read from. They can differ, as for a repair that carries an earlier troubleshoot session.
  const { checked, session } = report
  const eligibility = session.eligibility ?? session.eligibilitySession?.eligibility
  // The list may hold empty places where a session has no eligibility, ticket or shipping. The
  // diagnostics blocks are spread in, so each of them counts as a part of its own rather than all
  // of them as one.
  return [
    <DeviceBlock key="device" {...report} />,
    <HealthCheck key="healthcheck" {...report} />,
    eligibility && <EligibilitySection key="eligibility" {...report} timeline={eligibility} />,
    <TransferBlock key="transfer" {...report} />,
    <WipeBlock key="wipe" {...report} />,
    session.repairTicket && <RepairTicketSection key="ticket" {...report} />,
    session.shippingInfo && <ShippingSection key="shipping" {...report} />,
    ...diagnosticsBlocks({ ...report, timeline: checked, tableRules }),
  ]
}

/**
 * Date and logo share one table row, with the logo moved to the end of the line in the reading
 * direction.
 */
function Header({ date, icons }: ReportProps) {
  const { palette } = useTheme()
  return (
    <MailLine style={{ background: palette.background.paper }}>
      <td style={{ ...cell, padding: '16px 35px', verticalAlign: 'middle' }}>
        <span style={{ fontSize: 13 }}>{date}</span>
      </td>
      <td style={{ ...cell, padding: '16px 35px', textAlign: lineEnd() }}>
        <MailPicture icon={icons.logo} size={50} name="Logo" />
      </td>
    </MailLine>
  )
}

/**
 * Either text alone is enough for the note to appear; without both, the padded box would leave a
 * gap.
 */
function Note({ strings: { personal_note_title: title, personal_note_body: body } }: MailProps) {
  const { palette } = useTheme()
  if (!title && !body) return null
  return (
    <div style={{ padding: '16px 0' }}>
      <MailText
        component="h1"
        html={title}
        style={{ fontSize: 28, lineHeight: 1.3, fontWeight: 300, color: palette.primary.main }}
      />
      <MailText html={body} style={{ paddingTop: 8, color: palette.text.secondary }} />
    </div>
  )
}

function HealthCheck({ checked, timelineViewables, icons, showHealthcheck }: ReportProps) {
  const { palette } = useTheme()
  // Results are grouped under the configured categories, and a report without such a group shows
  // no section, not even its title.
  const categories = byCategory(timelineViewables.categories, checked.healthcheck)
  if (!showHealthcheck || categories.length === 0) return null
  // Finds the configuration of a result by its test id. It may find nothing, hence the optional
  // access wherever an entry is used.
  const entryOf = ({ testId }: HealthcheckResult) =>
    timelineViewables.healthcheck?.entries.find(({ id }) => id === testId)
  return (
    <div style={{ paddingBottom: 24 }}>
      <MailTitle html={timelineViewables.sectionFriendlyName?.healthcheck} />
      {categories.map(({ category, own }, index) => {
        // Charts have no value to write.
        const results = own.filter(({ value }) => value)
        // A result whose entry is missing or has no type counts as 'Details' and becomes a line of
        // text on the left. Any other type goes to the right with a picture or dot. Both cells
        // filter by this same test, so a result appears in exactly one of them.
        const isGauge = (result: HealthcheckResult) => (entryOf(result)?.type ?? 'Details') !== 'Details'
        // Each category takes two rows, its heading and then the 35% and 65% cells. The gauges sit
        // in a table of their own to stay side by side, and bdi keeps a value's writing direction
        // from reordering the text around it. The rule is drawn between categories only: of three,
        // those at index 0 and 1 get one and the last doesn't.
        return (
          <div key={category.id}>
            <MailLine>
              <td style={{ ...cell, padding: '8px 0' }}>
                <MailPicture icon={icons.categoryIcons?.[category.id]} size={24} name={category.title} isRound />{' '}
                <MailText component="span" html={category.title} style={{ fontSize: 17, fontWeight: 700 }} />
              </td>
            </MailLine>
            <MailLine>
              <td style={{ ...cell, width: '35%' }}>
                {results
                  .filter(result => !isGauge(result))
                  .map(result => (
                    <div key={result.testId}>
                      <MailText
                        component="span"
                        html={entryOf(result)?.caption}
                        style={{ fontWeight: 700, color: palette.primary.main }}
                      />{' '}
                      <bdi>{String(result.value)}</bdi>
                    </div>
                  ))}
              </td>
              <td style={{ ...cell, width: '65%' }}>
                <table align={lineEnd()}>
                  <tbody>
                    <tr>
                      {results.filter(isGauge).map(result => (
                        <td key={result.testId} style={{ ...cell, width: 125, textAlign: 'center' }}>
                          <GaugeIcon result={result} icon={entryOf(result)?.icon} palette={palette} />
                          <div style={{ fontWeight: 700 }}>
                            <bdi>{String(result.value)}</bdi>
                          </div>
                          <MailText html={entryOf(result)?.caption} style={{ fontSize: 13 }} />
                        </td>
                      ))}
                    </tr>
                  </tbody>
                </table>
              </td>
            </MailLine>
            {index < categories.length - 1 && <MailRule />}
          </div>
        )
      })}
    </div>
  )
}

interface GaugeIconProps {
  result: HealthcheckResult
  /**
   * Taken from MailPicture's own props, so the two can't drift apart.
   */
  icon: Parameters<typeof MailPicture>[0]['icon']
  /**
   * Handed down by HealthCheck, which already has the theme.
   */
  palette: Palette
}

/** The entry's picture or, in its place, a dot that says how it is doing. */
function GaugeIcon({ result, icon, palette }: GaugeIconProps) {
  const background = getHealthcheckColor(palette, result.severity)
  // An icon that isn't an address of an image can't be shown as a picture in a mail, so it gets
  // the dot, as does a missing one. The colour matters for the dot alone.
  if (icon?.iconType === 'uri') return <MailPicture icon={icon} size={35} />
  return <span style={{ display: 'inline-block', width: 14, height: 14, borderRadius: '50%', background }} />
}

function getHealthcheckColor({ info, error, warning, success }: Palette, severity: HealthcheckResult['severity']) {
  // The keys have to match the names of the severity levels exactly. Minor and None share the
  // colour of success.
  const colours = { Blocker: info, Critical: error, Major: warning, Minor: success, None: success }
  // A result without severity is treated as None and turns out in the success colour, while
  // 'Major' gives warning.main.
  return colours[severity ?? Level.None].main
}

function Footer({ strings }: MailProps) {
  const { primary } = useTheme().palette
  // Only the content vanishes without a message. The element still holds the last place in the
  // list, so the block before it isn't mistaken for a band.
  if (!strings.footer_message) return null
  return (
    <MailLine>
      <td style={{ ...cell, padding: '24px 35px', background: primary.main, textAlign: 'center' }}>
        <MailText component="p" html={strings.footer_message} style={{ color: primary.contrastText }} />
      </td>
    </MailLine>
  )
}
