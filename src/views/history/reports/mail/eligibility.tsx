/*
 * Turns the checks of an eligibility session into table rows and draws them, with a general table
 * that other report sections can fill as well. The rows are built first, by joining validations,
 * tests and questions with their captions by id, and the table then draws them without knowing
 * where they came from. Severity colours a row's description and its status pill. A session that
 * yields no rows draws nothing, not even a title.
 */
import { GlobalStyles, type Palette, useTheme } from '@mui/material'
import type { ReactNode } from 'react'
import type { EligibilityResults, ReportIcons, ReportStrings, TimelineViewables } from '#contracts/history'
import { getResultIndicationIcon, maskImei } from '../../model/session-facts.ts'
import { getCaptionByResult, outcomeByResult } from '../../sections/eligibility-accordion.tsx'
import { cell, lineEnd, MailPicture, MailText, MailTitle, table, usual } from './parts.tsx'

/** A row of a report's table. */
export interface GeneralReportRow {
  /**
   * The address of a picture. A glyph's name would not work, as the table draws it as an image.
   */
  icon?: string | undefined
  /**
   * The table adds a colon unless the name already ends with one or with a question mark.
   */
  name: string
  description?: string | undefined
  /** What a session says is text. A caption comes drawn. */
  value: ReactNode
  mark?: string | undefined
  /** What the mark says, for those who don't see it. */
  markCaption?: string | undefined
  /**
   * Drawn as a pill in the colours of the severity.
   */
  status?: string | undefined
  /** "error", "warning", "unknown", or anything else for what is fine. */
  severity?: string | undefined
}

/** The colour of a row's severity, and of text on it. */
function reportRowColours({ error, warning, success, grey }: Palette, severity: string | undefined) {
  if (severity === 'unknown') return { main: grey[100], contrastText: '#fff' }
  // A row without a severity also ends up with the success colours.
  return severity === 'error' ? error : severity === 'warning' ? warning : success
}

/** On narrow screens what stands side by side stands one under another. */
export function StackedColumns() {
  // Works on cells with the class "column", such as those of the categories in the diagnostics.
  // Their inline styles set no display, which would otherwise win over this rule.
  const { breakpoints } = useTheme()
  return <GlobalStyles styles={{ [breakpoints.down('sm')]: { '.column': { display: 'block' } } }} />
}

export function GeneralReportSection({ title, data }: { title: string; data: GeneralReportRow[] }) {
  const { palette } = useTheme()
  return (
    <table style={{ ...table, marginBottom: 24, color: '#000' }}>
      <tbody>
        <tr>
          <td colSpan={4} style={cell}>
            <MailTitle html={title} />
          </td>
        </tr>
        {data.map(({ icon, name, description, value, mark, markCaption = '', status, severity }, index) => {
          // Serves both the description's text and the pill's background.
          const colours = reportRowColours(palette, severity)
          const style = { ...cell, padding: '10px 8px 10px 0', borderBottom: `1px solid ${palette.divider}` }
          // Cells for icon, mark and status exist only where the row has them, so rows of one
          // table may differ in their number of cells. The value stands in a bdi element, so that
          // its direction of writing doesn't disturb the text around it. A mark without a caption
          // gets an empty alternative text, which screen readers pass over.
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: rows may say the same
            <tr key={index}>
              {icon && (
                <td style={{ ...style, width: '10%' }}>
                  <MailPicture icon={{ icon, iconType: 'uri' }} size={24} />
                </td>
              )}
              <td style={{ ...style, width: '40%' }}>
                <MailText html={/[?:]$/.test(name) ? name : `${name}:`} style={{ fontWeight: 700 }} />
                <MailText html={description} style={{ fontSize: 13, color: colours.main }} />
              </td>
              <td style={{ ...style, width: '40%' }}>
                <div style={usual}>
                  <bdi>{value}</bdi>
                </div>
              </td>
              {mark && (
                <td style={{ ...style, width: '10%', textAlign: lineEnd() }}>
                  <img src={mark} width={20} height={20} alt={markCaption} />
                </td>
              )}
              {status && (
                <td style={{ ...style, width: '40%', textAlign: lineEnd() }}>
                  <ReportStatusPill text={status} background={colours.main} color={colours.contrastText} />
                </td>
              )}
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}

/**
 * What remains after taking out the text is exactly the two colours, which go into the style as
 * they are.
 */
function ReportStatusPill({ text, ...colours }: { text: string; background: string; color: string }) {
  return <span style={{ display: 'inline-block', padding: '2px 12px', borderRadius: 14, ...colours }}>{text}</span>
}

interface EligibilitySectionProps {
  /** Of one session. */
  timeline: EligibilityResults
  timelineViewables: TimelineViewables
  icons: ReportIcons
  strings?: Pick<ReportStrings, 'test'> | undefined
}

/** What was checked about a phone, and what was answered. */
export function EligibilitySection(props: EligibilitySectionProps) {
  const rows = eligibilityRows(props)
  return (
    rows.length > 0 && <GeneralReportSection title={props.timelineViewables.eligibility?.title ?? ''} data={rows} />
  )
}

/**
 * Lists validations first, then tests, then questions, each in the session's order. Entries whose
 * id the viewables don't know are skipped.
 */
export function eligibilityRows({
  timeline: { validations, tests, questions },
  timelineViewables: { eligibility: viewables },
  icons: { resultIndication },
  strings,
}: EligibilitySectionProps): GeneralReportRow[] {
  if (!viewables) return []
  const { description, icons = {} } = viewables
  // The first argument is a key into the icons of the viewables, not an icon. The description is
  // shared by all rows. Without a result or without strings, the mark has no caption.
  const row = (icon: string, name: string, value: ReactNode, result: string | null | undefined): GeneralReportRow => ({
    icon: icons[icon]?.icon,
    name,
    description,
    value,
    mark: getResultIndicationIcon(result, resultIndication)?.icon,
    markCaption: result && strings ? getCaptionByResult(result, strings) : undefined,
  })
  return [
    ...(validations ?? []).flatMap(({ validationId, validationReportingName, value, result }) => {
      const known = viewables.validations.find(({ id }) => id === validationId)
      // The number is recognised by its reporting name in any case of letters, and is masked
      // before it gets into a row.
      const isImei = validationReportingName?.toLowerCase() === 'imei'
      // Null and undefined become an empty text, while 0 and false are still written out.
      const shown = isImei ? maskImei(String(value ?? '')) : String(value ?? '')
      return known ? [row('validationIcon', known.validationTitle, shown, result)] : []
    }),
    ...(tests ?? []).flatMap(({ testId, value, finalResult }) => {
      const known = viewables.tests.find(({ id }) => id === testId)
      return known ? [row('testIcon', known.title, String(value ?? ''), finalResult)] : []
    }),
    ...(questions ?? []).flatMap(({ questionId, answer }) => {
      const known = viewables.questions.find(({ id }) => id === questionId)
      if (!known) return []
      const chosen = known.questionResults.find(({ id }) => id === answer?.answerId)
      // An answer that matches no known choice, or a choice with no result, is marked as passed.
      const result = chosen?.result || 'pass'
      const outcome = outcomeByResult[result.toLowerCase()]
      // Compared with undefined because an outcome of 0 would be a valid one. Without a chosen
      // answer there is no caption, so the assumed pass above is not put into words.
      const byResult = chosen && outcome !== undefined ? strings?.test.resultCaption[outcome] : undefined
      // The choice's own caption comes first, then the text that was typed, then the general
      // caption of the result. A choice without a caption but with the typed text "cracked" shows
      // "cracked".
      const caption = chosen?.caption || (answer?.answerText ? undefined : byResult)
      // Captions may hold markup and are drawn by MailText. Typed text stays a plain string, so
      // any tags in it appear as characters.
      const value = caption ? <MailText key="caption" html={caption} /> : answer?.answerText
      return [row('questionIcon', known.questionTitle, value, result)]
    }),
  ]
}
