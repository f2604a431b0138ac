import { makeStyles } from 'tss-react/mui'
import type {
  EligibilityResults,
  EligibilityView,
  QuestionAnswer,
  TimelineStrings,
  ViewableEligibility,
} from '#contracts/history'
import { formatDate, isIsoDateString, TestOutcome } from '#shared'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { getResultIndicationIcon } from '../model/session-facts.ts'
import { ResultLine, ResultLines } from '../parts/category-list.tsx'
import { TimelineAccordion } from '../parts/timeline-accordion.tsx'

interface Line {
  id: string
  icon: 'validationIcon' | 'testIcon' | 'questionIcon'
  /** Configured, and may hold markup. */
  title: string
  /** Of the session, and a text. A configured answer is a caption. */
  value?: string | undefined
  caption?: string | undefined
  result?: string | null | undefined
}

/** What was checked about a phone, and what was answered. */
export function EligibilityAccordion(props: EligibilityView['input']) {
  const { results, timelineViewables, icons, strings, minimalView, defaultExpanded = false } = props
  const { classes } = useStyles()
  const eligibility = timelineViewables?.eligibility
  if (!results || !eligibility) return null
  const lines = [
    ...validationLines(results, eligibility),
    ...testLines(results, eligibility, strings),
    ...questionLines(results, eligibility, strings, timelineViewables.dateFormat),
  ]
  if (lines.length === 0) return null
  return (
    <TimelineAccordion
      title={eligibility.title}
      description={eligibility.description}
      minimalView={minimalView}
      panelProps={{ defaultExpanded }}
    >
      <ResultLines>
        {lines.map(({ id, icon, title, value, caption, result }) => {
          const hidesResult = icon === 'questionIcon' && eligibility.hideQuestionResultIcons
          return (
            <ResultLine
              key={icon + id}
              result={
                !hidesResult && (
                  <Icon
                    icon={getResultIndicationIcon(result, icons.resultIndication)}
                    classesIcon={/^pass$/i.test(result ?? '') ? classes.good : classes.bad}
                  />
                )
              }
            >
              <span className={classes.line}>
                <Icon icon={eligibility.icons?.[id] ?? eligibility.icons?.[icon]} />
                <strong>
                  <Markup html={title} />
                  {title.endsWith('?') ? ' ' : ': '}
                  <bdi>{value ?? <Markup html={caption} />}</bdi>
                </strong>
              </span>
            </ResultLine>
          )
        })}
      </ResultLines>
    </TimelineAccordion>
  )
}

function validationLines({ validations }: EligibilityResults, eligibility: ViewableEligibility): Line[] {
  return (validations ?? []).flatMap(({ validationId, value, result }) => {
    const configured = eligibility.validations.find(({ id }) => id === validationId)
    if (!configured) return []
    const { id, validationTitle: title } = configured
    return [{ id, icon: 'validationIcon', title, value: String(value ?? ''), result }]
  })
}

function testLines(
  { tests }: EligibilityResults,
  eligibility: ViewableEligibility,
  strings: Pick<TimelineStrings, 'test'>,
): Line[] {
  return (tests ?? []).flatMap(({ testId, finalResult: result }) => {
    const configured = eligibility.tests.find(({ id }) => id === testId)
    if (!configured) return []
    const { id, title } = configured
    return [{ id, icon: 'testIcon', title, caption: getCaptionByResult(result ?? '', strings), result }]
  })
}

function questionLines(
  { questions }: EligibilityResults,
  eligibility: ViewableEligibility,
  strings: Pick<TimelineStrings, 'test'>,
  usualDateFormat = '',
): Line[] {
  return (questions ?? []).flatMap((question): Line[] => {
    const configured = eligibility.questions.find(({ id }) => id === question.questionId)
    const { answerId, answerText } = question.answer ?? {}
    if (!configured || (answerId === 'unchecked' && answerText === 'unchecked')) return []
    const chosen = configured.questionResults.find(({ id }) => id === answerId)
    return [
      {
        id: configured.id,
        icon: 'questionIcon',
        title: configured.questionTitle,
        result: chosen?.result ?? 'Pass',
        ...(chosen?.caption
          ? { caption: chosen.caption }
          : { value: getCaptionByResult(chosen?.result || (chosen ? 'Pass' : ownAnswer(question.answer)), strings) }),
      },
    ]
  })

  /** An answer that was not one of those on offer. */
  function ownAnswer(answer: QuestionAnswer['answer']): string {
    const { answerId, answerText } = answer ?? {}
    if (answerText === 'checked' && answerId === 'checked') return eligibility.summary.caption.checked
    if (answerId && isIsoDateString(answerId)) return formatDate(answerId, eligibility.dateFormat ?? usualDateFormat)
    return answerText && answerText === answerId ? answerText : 'Pass'
  }
}

/** By the word for the result, in small letters. */
export const outcomeByResult: Partial<Record<string, TestOutcome>> = {
  pass: TestOutcome.Pass,
  fail: TestOutcome.Fail,
  aborted: TestOutcome.Aborted,
  skipped: TestOutcome.Skipped,
  error: TestOutcome.Error,
}

/** The caption of a result; any other word stays. */
export function getCaptionByResult(result: string, { test }: Pick<TimelineStrings, 'test'>): string {
  const outcome = outcomeByResult[result.toLowerCase()]
  return outcome === undefined ? result : (test.resultCaption[outcome] ?? '')
}

const useStyles = makeStyles({ name: 'EligibilityAccordion' })(({ palette, spacing }) => ({
  good: { color: palette.success.main },
  bad: { color: palette.error.main },
  line: { display: 'flex', alignItems: 'center', gap: spacing(1.5), '& strong': { minWidth: 0 } },
}))
