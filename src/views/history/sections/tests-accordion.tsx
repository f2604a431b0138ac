/*
 * Shows how the tests of a session ended, by category, with a summary line for the whole and one
 * for each category. Titles and captions come from the viewables, joined by test id, and general
 * wording steps in where a test has no caption of its own. Tests named in infoTestsIds are treated
 * as information: they get a chip of their own kind and do not count against the summary.
 */
import type { TestResult, TimelineStrings, ViewableTest } from '#contracts/history'
import { TestOutcome } from '#shared'
import type { TimelineSectionProps } from '../model/block-props.ts'
import { byCategory, CategorySection, ResultLine, ResultLines } from '../parts/category-list.tsx'
import { TestResultChip } from '../parts/test-result-chip.tsx'
import { TimelineAccordion, TimelineArrowDirection } from '../parts/timeline-accordion.tsx'

type TestsAccordionProps = Pick<
  TimelineSectionProps,
  'session' | 'timelineViewables' | 'strings' | 'icons' | 'minimalView' | 'expandedTestAccordion' | 'defaultExpanded'
> & { infoTestsIds?: string[] | undefined }

/** What came of the tests of a session. */
export function TestsAccordion(props: TestsAccordionProps) {
  const { session, timelineViewables, strings, icons, minimalView, infoTestsIds = [] } = props
  const { expandedTestAccordion, defaultExpanded = false } = props
  const results = session.testResults ?? []
  const shown = byCategory(timelineViewables?.categories, results)
  // Serves the whole session and a single category alike, so both lines follow the same rules.
  const summaryOf = (own: TestResult[]) => summarize(own, strings, infoTestsIds)
  const isEmpty = shown.length === 0
  // If expandedTestAccordion is not given, the minimal view alone decides and defaultExpanded is
  // ignored. If it is given, even as false, either of the two flags opens the accordion. An empty
  // accordion stays closed in both cases.
  const startsOpen =
    expandedTestAccordion === undefined ? minimalView === true : defaultExpanded || expandedTestAccordion
  return (
    <TimelineAccordion
      title={timelineViewables?.sectionFriendlyName?.tests}
      description={summaryOf(results)}
      isEmpty={isEmpty}
      minimalView={minimalView}
      arrowState={isEmpty ? TimelineArrowDirection.Up : TimelineArrowDirection.Down}
      panelProps={{ defaultExpanded: startsOpen && !isEmpty }}
    >
      {shown.map(({ category, own }) => (
        <CategorySection key={category.id} category={category} summary={summaryOf(own)}>
          <ResultLines>
            {own.map(({ testId, finalResult }) => {
              // A test that is unknown to the viewables, or has an empty title, gets no line,
              // though the summary still counts its result.
              const test = timelineViewables?.tests?.find(({ id }) => id === testId)
              return (
                test?.title && (
                  <ResultLine
                    key={testId}
                    result={
                      <TestResultChip
                        state={finalResult}
                        icons={icons.resultIndication}
                        showInfoChip={infoTestsIds.includes(testId ?? '')}
                      >
                        {captionOf(finalResult, test, strings)}
                      </TestResultChip>
                    }
                  >
                    {minimalView ? <strong>{test.title}</strong> : test.title}
                  </ResultLine>
                )
              )
            })}
          </ResultLines>
        </CategorySection>
      ))}
    </TimelineAccordion>
  )
}

function summarize(
  results: TestResult[],
  { passedTestDescription, passedTestsDescription }: TimelineStrings,
  infoTestsIds: string[],
): string {
  // Information tests are left out of the failures and of the subtraction below, but not out of
  // the total.
  const counted = results.filter(({ testId }) => !infoTestsIds.includes(testId ?? ''))
  const count = (isMeant: (result: TestResult) => boolean) => counted.filter(isMeant).length
  const fail = count(({ finalResult }) => finalResult === 'Fail')
  const total = results.length
  // Subtracting makes information tests count as passed. With Pass, Skipped and Fail the result is
  // 3 - 2 = 1 passed; if the skipped one is for information, it is 3 - 1 = 2.
  const pass = total - count(({ finalResult }) => finalResult !== 'Pass')
  return (total > 1 ? passedTestsDescription : passedTestDescription)
    .replace('${fail}$', String(fail))
    .replace('${total}$', String(total))
    .replace('${pass}$', String(pass))
}

/**
 * Fail has no entry because captionOf falls back to it, as it does for a missing or unknown
 * result.
 */
const outcomes: Partial<Record<string, TestOutcome>> = {
  Pass: TestOutcome.Pass,
  Aborted: TestOutcome.Aborted,
  Skipped: TestOutcome.Skipped,
  // Nobody tried it to its end.
  Timeout: TestOutcome.Skipped,
  Error: TestOutcome.Error,
  NotSupported: TestOutcome.NotSupported,
}

/** A test may have words of its own for having passed or failed. */
function captionOf(
  result: TestResult['finalResult'],
  { testSuccessCaption, testFailCaption }: ViewableTest,
  { test }: TimelineStrings,
): string | undefined {
  // The cast merely satisfies the compiler: any other result finds nothing here and takes the
  // general caption. So does an empty caption, because of the || below.
  const own = { Pass: testSuccessCaption, Fail: testFailCaption }[result as 'Pass' | 'Fail']
  return own || test.resultCaption[outcomes[result ?? ''] ?? TestOutcome.Fail]
}
