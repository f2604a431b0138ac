/*
 * Draws what a troubleshooting session found as blocks for a mail: tests, suggestions and, for a
 * preset, categories. One function makes the blocks and fixes their order, and a second wraps them
 * in the rows of a centred table for the repair mail. The session brings ids and outcomes while
 * the viewables bring the captions; tests and suggestions join the two by id and leave out what
 * has no match. A block with nothing to list draws null, and one with content ends with its own
 * rule, so blocks can follow each other without a separator from outside.
 */
import { useTheme } from '@mui/material'
import { type CSSProperties, Fragment, type ReactNode } from 'react'
import type {
  ReportIcons,
  ReportStrings,
  TimelineViewables,
  TriggeredSuggestion,
  TroubleshootSession,
  ViewableSuggestion,
} from '#contracts/history'
import { TimelineSeverityLevel as Level, PerformedStatus, Severity, TestOutcome, TimelineTestResult } from '#shared'
import { hasFailed, mergeDiagnosticsCategories, staysUnknown } from '../../model/category-summaries.ts'
import { cell, lineEnd, MailLine, MailPicture, MailRule, MailText, MailTitle, table } from './parts.tsx'

interface DiagnosticsProps {
  /** One session. */
  timeline: TroubleshootSession
  timelineViewables: TimelineViewables
  strings: Pick<ReportStrings, 'severity' | 'test'>
  icons: ReportIcons
  /** Begins with how the categories are doing. */
  isPreset?: boolean | undefined
  /** The colour of what is still to do, unless it is urgent. */
  openColour?: string | undefined
  /**
   * Laid over the style of each test's line. The other blocks don't read it.
   */
  tableRules?: CSSProperties | undefined
}

/** What was tested and what there is to do, in the order of the layout. */
export function diagnosticsBlocks(props: DiagnosticsProps): ReactNode[] {
  // The blocks are returned as an array, so each needs a key of its own.
  const tests = <Tests key="tests" {...props} />
  const suggestions = <Suggestions key="suggestions" {...props} />
  // A preset goes from the summary to the advice and then to the details. Otherwise the tests come
  // first and the categories are left out.
  return props.isPreset ? [<Categories key="categories" {...props} />, suggestions, tests] : [tests, suggestions]
}

/** The same within the mail of a repair. */
export function TroubleShootSection(props: Omit<DiagnosticsProps, 'timeline'> & { timeline?: TroubleshootSession }) {
  const { palette } = useTheme()
  const { timeline, timelineViewables } = props
  // Both lists must be there, even if one of them would be enough for a block. The hook above has
  // to stay before this return, since hooks must run in the same order on each render.
  if (!timeline || !timelineViewables.suggestions || !timelineViewables.tests) return <div />
  const style = { ...table, maxWidth: 750, margin: '0 auto', background: palette.background.default }
  // Each block gets its row before it is known whether it draws anything, so a block that turns
  // out null leaves an empty cell. If the theme has no progress colour, undefined is handed down
  // and the default in Suggestion applies.
  return (
    <table style={style}>
      <tbody>
        {diagnosticsBlocks({ ...props, timeline, openColour: palette.progress?.main }).map((block, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the blocks never change places
          <tr key={index}>
            <td style={cell}>{block}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

function Categories({ timeline, timelineViewables, strings, icons }: DiagnosticsProps) {
  const { palette } = useTheme()
  const { diagnosticsCategories, testResults } = timeline
  const categories = mergeDiagnosticsCategories(diagnosticsCategories, testResults, timelineViewables)
  if (categories.length === 0) return null
  // Cuts the list into rows of two: each even index takes itself and its neighbour, and odd ones
  // add nothing. Five categories give [0, 1], [2, 3] and [4], as slicing past the end yields an
  // empty list. A row with a single category is drawn at about half the width, so that its frame
  // is about as wide as the others.
  const pairs = categories.flatMap((category, index) =>
    index % 2 === 0 ? [[category, ...categories.slice(index + 1, index + 2)]] : [],
  )
  const frame = { ...cell, padding: 10, border: `5px solid ${palette.primary.main}`, borderRadius: 10 }
  const { severityIcons = [], categoryIcons = {} } = icons
  return (
    <>
      {pairs.map(pair => (
        <table
          key={pair[0]?.id}
          cellSpacing={10}
          cellPadding={10}
          style={{ width: pair.length < 2 ? '51%' : '100%', tableLayout: 'fixed', textAlign: 'center' }}
        >
          <tbody>
            <tr>
              {pair.map(({ id, severityLevel, title, description }) => {
                // The level's name is turned into a number by Severity, and that number is the
                // place in the list of icons. A missing level takes the icon of Minor. If no icon
                // is found, the one at place 3 is drawn instead.
                const icon = severityIcons[Severity[(severityLevel ?? 'Minor') as keyof typeof Severity]]
                // Without a verdict, both the severity picture and its wording are left out, and
                // only the category's own icon, title and description remain. The wording also
                // needs a description to go with it.
                const hasVerdict = !staysUnknown(id, severityLevel, testResults)
                return (
                  <td key={id} className="column" style={frame}>
                    {hasVerdict && <MailPicture icon={icon ?? severityIcons[3]} size={35} />}
                    {hasVerdict && description && <MailText html={strings.severity[severityLevel ?? Level.None]} />}
                    <MailPicture icon={categoryIcons[id]} size={27} />
                    <MailText html={title} style={{ fontWeight: 700 }} />
                    <MailText html={description} />
                  </td>
                )
              })}
            </tr>
          </tbody>
        </table>
      ))}
      <MailRule />
    </>
  )
}

/**
 * A suggestion as the session rated it, together with the captions it is shown with.
 */
type Joined = Pick<TriggeredSuggestion, 'severity' | 'action'> & ViewableSuggestion

function Suggestions({ timeline, timelineViewables, isPreset, openColour }: DiagnosticsProps) {
  // Keeps the session's order. Severity and action are spread last, so the session's values win
  // over anything of the same name in the viewables.
  const found = (timeline.suggestions ?? []).flatMap(({ id, severity, action }): Joined[] => {
    const known = timelineViewables.suggestions?.find(each => each.id === id)
    return known ? [{ ...known, severity, action }] : []
  })
  // Sorts by the order of the arguments, and within a level by the order of the session. With a
  // Minor, b Critical and c Major, asking for Critical, Major, Minor gives b, c, a. A suggestion
  // of a level that isn't asked for is not listed.
  const ofSeverity = (...levels: Level[]) => levels.flatMap(level => found.filter(({ severity }) => severity === level))
  const names = timelineViewables.sectionFriendlyName ?? {}
  // A preset splits the list into critical and improvable under separate titles; otherwise one
  // group holds all three levels. Empty groups are dropped here, which avoids bare titles and lets
  // the last group be found by its index below.
  const groups = (
    isPreset
      ? [
          {
            title: names.suggestions_critical,
            description: names.suggestions_description_critical,
            list: ofSeverity(Level.Critical),
          },
          {
            title: names.suggestions_could_be_better,
            description: names.suggestions_description_could_be_better,
            list: ofSeverity(Level.Major, Level.Minor),
          },
        ]
      : [
          {
            title: names.suggestions,
            description: names.suggestions_description,
            list: ofSeverity(Level.Critical, Level.Major, Level.Minor),
          },
        ]
  ).filter(({ list }) => list.length > 0)
  if (groups.length === 0) return null
  // A rule follows each suggestion but the very last, after which the block's closing rule comes.
  // With groups of two and one, the first two suggestions have a rule of their own and the third
  // has none, so no two rules meet.
  return (
    <>
      {isPreset && (
        <>
          <MailTitle html={names.suggestions} />
          <MailText html={names.suggestions_description} />
        </>
      )}
      {groups.map(({ title, description, list }, group) => (
        <Fragment key={`group ${title}`}>
          <MailTitle html={title} />
          <MailText html={description} />
          {list.map((suggestion, index) => (
            <Fragment key={suggestion.id}>
              <Suggestion {...suggestion} openColour={openColour} />
              {(group < groups.length - 1 || index < list.length - 1) && <MailRule />}
            </Fragment>
          ))}
        </Fragment>
      ))}
      <MailRule />
    </>
  )
}

/**
 * One suggestion with its state at the end of the line. The strings here are the suggestion's own
 * captions, not those of the report.
 */
function Suggestion({
  severity,
  action,
  strings,
  openColour = '#FFBF00',
}: Joined & Pick<DiagnosticsProps, 'openColour'>) {
  const { palette } = useTheme()
  // Only the first action counts. A suggestion with no action is shown as not performed.
  const isPerformed = action?.[0]?.performed === PerformedStatus.Performed
  // Used only while the suggestion is open: a performed one has the success colour, even if it was
  // critical.
  const open = severity === Level.Critical ? palette.error.main : openColour
  return (
    <MailLine>
      <td style={{ ...cell, width: '70%', padding: '8px 16px 8px 0' }}>
        <MailText html={strings.title} style={{ fontWeight: 700 }} />
        <MailText html={strings.body} />
      </td>
      <td style={{ ...cell, padding: '8px 0', textAlign: lineEnd(), whiteSpace: 'nowrap' }}>
        {/* Not every colour can be read as text. */}
        <span aria-hidden style={{ color: isPerformed ? palette.success.main : open }}>
          ●
        </span>{' '}
        <MailText
          component="span"
          html={isPerformed ? strings.performed_caption : strings.not_performed_caption}
          style={{ fontWeight: 700 }}
        />
      </td>
    </MailLine>
  )
}

function Tests({ timeline, timelineViewables, strings, icons, tableRules }: DiagnosticsProps) {
  const results = timeline.testResults ?? []
  // A Set keeps the order of insertion, so categories appear in the order in which their first
  // test was recorded. Results for A, B, A give A, B.
  const tested = [...new Set(results.map(({ categoryId }) => categoryId))]
  // The empty array makes flatMap drop an id that the viewables don't know, and the tests of that
  // category go with it.
  const categories = tested.flatMap(id => timelineViewables.categories?.find(category => category.id === id) ?? [])
  if (categories.length === 0) return null
  const { category_tests: title, category_tests_description: description } = timelineViewables.sectionFriendlyName ?? {}
  const { testPassed, testFailed, testSkipped } = icons.resultIndication ?? {}
  // Each category stays together with its tests when printed, as far as the page allows. The
  // icon's cell is left out unless there is a picture to draw, because glyphs would leave it
  // empty.
  return (
    <>
      <MailTitle html={title} />
      <MailText html={description} />
      {categories.map(category => (
        <div key={category.id} style={{ pageBreakInside: 'avoid' }}>
          <MailLine style={{ marginTop: 12 }}>
            {icons.categoryIcons?.[category.id]?.iconType === 'uri' && (
              <td style={{ ...cell, width: 52 }}>
                <MailPicture icon={icons.categoryIcons[category.id]} size={36} name={category.title} isRound />
              </td>
            )}
            <td style={{ ...cell, verticalAlign: 'middle' }}>
              <MailText component="h3" html={category.title} style={{ fontSize: 17 }} />
            </td>
          </MailLine>
          {results
            .filter(({ categoryId }) => categoryId === category.id)
            .map(testResult => {
              // A result whose test has no entry in the viewables draws no line, while its
              // category's heading still stands.
              const test = timelineViewables.tests?.find(({ id }) => id === testResult.testId)
              // A missing result is captioned like a failure.
              const result = testResult.finalResult ?? TimelineTestResult.Fail
              // Whatever neither passed nor counts as failed for hasFailed gets the mark for
              // skipped.
              const mark =
                result === TimelineTestResult.Pass ? testPassed : hasFailed(testResult) ? testFailed : testSkipped
              // The result's name leads through TestOutcome to the caption. A result without a
              // caption there is shown by its raw name.
              const caption = strings.test.resultCaption[TestOutcome[result as keyof typeof TestOutcome]] ?? result
              // With a picture as mark, the caption becomes its alternative text, so the outcome
              // can still be read where a mail program doesn't load images. Without one, the
              // caption itself is drawn.
              return (
                test && (
                  <MailLine key={test.id} style={tableRules}>
                    <td style={{ ...cell, width: '80%', padding: '8px 0' }}>
                      <MailText html={test.title} />
                    </td>
                    <td style={{ ...cell, padding: '8px 0', textAlign: lineEnd() }}>
                      {mark?.iconType === 'uri' ? (
                        <MailPicture icon={mark} size={28} name={caption} />
                      ) : (
                        <MailText html={caption} />
                      )}
                    </td>
                  </MailLine>
                )
              )
            })}
        </div>
      ))}
      <MailRule />
    </>
  )
}
