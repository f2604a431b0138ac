/*
 * Renders the sections of the short report, each from the full report props and without state
 * shared between them, so the caller is free to choose and order them. Much of the work is joining
 * lists by id: questions with their answers and wording, and test results with their categories.
 * Apart from the titles, a section renders nothing when what it is about is absent. Most lists are
 * filtered first and then drawn as they are.
 */
import { makeStyles } from 'tss-react/mui'
import { formatDate, isIsoDateString, TimelineTestResult } from '#shared'
import { Icon } from '../../../widgets/icons/icon.tsx'
import { Markup } from '../../../widgets/text/markup.tsx'
import { createCategorySummaries, hasFailed, mergeDiagnosticsCategories } from '../../model/category-summaries.ts'
import type { ReportProps } from '../report.ts'

// The sections of a short report.

export function TitlesOnly({ strings: { title, subtitle } }: ReportProps) {
  const { classes } = useTitleStyles()
  return (
    <header className={classes.titles}>
      <Markup component="h3" className={classes.title} html={title} />
      <Markup component="h6" className={classes.subtitle} html={subtitle} />
    </header>
  )
}

/** The phone, and what the customer answered about it. */
export function DeviceInformationSimple(report: ReportProps) {
  const { session, strings, reportQuestionsIds } = report
  const { classes } = useDeviceStyles()
  const asked = reportQuestionsIds?.deviceInfoSimple
  // Without a list of questions the whole section is left out, the facts about the phone too.
  if (!asked) return null
  const { title, caption } = strings.deviceInfo
  // Any level of the device info may be absent. The names are then undefined, their facts are
  // filtered out below, and the answers remain.
  const { clientMake, make, clientModel, model, capacityGB, standardIdentifiers } = session.deviceInfo?.attributes ?? {}
  // The client's name for the model goes first and the plain one steps in when it is missing or
  // empty, as with the make below.
  const name = clientModel || model
  // A model named Aldermoor Seven with a capacity of 128 becomes "Aldermoor Seven 128GB". Without
  // a capacity the name stands alone, and without a name the capacity is not shown either.
  const facts = [
    { caption: caption.make, value: clientMake || make },
    { caption: caption.model, value: name && [name, capacityGB && `${capacityGB}GB`].filter(Boolean).join(' ') },
    { caption: caption.standardIdentifiers.imei, value: standardIdentifiers?.imei },
    ...answeredQuestions(report, asked),
  ]
  return (
    <>
      <section className="avoidBreak">
        <Markup component="h4" className={classes.title} html={title} />
        <ul className={classes.list}>
          {facts
            .filter(({ value }) => value)
            .map(({ caption, value }) => (
              <li key={caption} className={classes.item}>
                <Markup component="strong" html={caption} />
                <br />
                <bdi>{value}</bdi>
              </li>
            ))}
        </ul>
      </section>
      <hr />
    </>
  )
}

/**
 * Joins three lists by the id of the question: the asked ones decide what is shown and where, the
 * eligibility questions give the wording, and the questions of the report hold the answer.
 */
function answeredQuestions(
  { questions, timelineViewables }: ReportProps,
  asked: { id: string; order?: number | string | undefined }[],
) {
  const answered = asked.flatMap(({ id, order }) => {
    const question = timelineViewables.eligibility?.questions.find(question => question.id === id)
    const answerId = questions.find(({ questionId }) => questionId === id)?.answer?.answerId
    // The order may be a number or text, so "2" and 2 both give 2. A missing order becomes NaN,
    // and the next line drops the question for it.
    const place = Number.parseFloat(String(order))
    if (!question || !answerId || Number.isNaN(place)) return []
    // The caption of the chosen result goes before everything else. An answer that is no known
    // result may be a date, which is written in the format of the viewables, and failing that the
    // answer is shown as it came.
    const known = question.questionResults.find(result => result.id === answerId)?.caption
    const asDate = isIsoDateString(answerId) && formatDate(answerId, timelineViewables.dateFormat ?? '')
    return [{ place, caption: question.questionTitle, value: known || asDate || answerId }]
  })
  // Places are compared as numbers, so 10 comes after 9. Equal places keep the order in which they
  // were asked. The list is a new one from flatMap, so sorting it in place leaves the report
  // alone.
  return answered.sort((one, other) => one.place - other.place)
}

/** What the customer's answers mean for them. */
export function AccountReview({ questions, icons, strings }: ReportProps) {
  const { classes } = useReviewStyles()
  const {
    account_review_section_title: title,
    account_review_section_subtitle: subtitle,
    dynamicStrings = {},
  } = strings
  // Sorting has to come before the cut to six, so that the lowest priority numbers are the ones
  // that stay.
  const reviews = questions
    .flatMap(({ questionId, answer }) => {
      // The texts are filed under question and answer together: question q1 answered with a2 looks
      // for q1_a2. A question without an answer yields a key too, but is dropped below for want of
      // a priority.
      const key = `${questionId}_${answer?.answerId}`
      const text = dynamicStrings[key]
      // The comparison with null lets a priority of 0 through, which a plain truth test would
      // lose.
      return answer?.answerReportPriority != null && text ? [{ key, text, place: answer.answerReportPriority }] : []
    })
    .sort((one, other) => one.place - other.place)
    .slice(0, 6)
  // A title is enough for the section to appear, even with no reviews under it.
  if (!title && reviews.length === 0) return null
  return (
    <>
      <section className="avoidBreak">
        <h4 className={classes.title}>{title}</h4>
        <Markup component="p" html={subtitle} />
        <ul className={classes.list}>
          {reviews.map(({ key, text }) => (
            <li key={key} className={classes.item}>
              <Icon icon={icons.accountReviewIcon} classesIcon={classes.icon} />
              <span>{text}</span>
            </li>
          ))}
        </ul>
      </section>
      <hr />
    </>
  )
}

/** How many tests were passed, by category. */
export function DiagnosticsCategories({ checked, timelineViewables, strings, icons }: ReportProps) {
  const { classes } = useCategoryStyles()
  const { diagnosticsCategories, testResults, suggestions } = checked
  // Merged and summarised with the same calls as in categorySummaries, so the short report names
  // the same categories as the full one.
  const categories = createCategorySummaries(timelineViewables).getDiagnosticsCategories(
    mergeDiagnosticsCategories(diagnosticsCategories, testResults, timelineViewables),
    suggestions,
  )
  if (categories.length === 0) return null
  const { testPassed, testFailed, testSkipped } = icons.resultIndication ?? {}
  return (
    <>
      <section className="avoidBreak">
        <Markup component="h4" className={classes.title} html={strings.diagnostics_section_subtitle} />
        <ul className={classes.list}>
          {categories.map(({ id, title }) => {
            // Results of tests that the viewables do not know are not counted. TestsSection leaves
            // them out as well, so the totals agree with its rows.
            const tests = (testResults ?? []).filter(
              ({ categoryId, testId }) =>
                categoryId === id && timelineViewables.tests?.some(({ id: known }) => known === testId),
            )
            const passed = tests.filter(({ finalResult }) => finalResult === TimelineTestResult.Pass)
            // A single failure decides the look, however many tests passed. Without one, any test
            // that did not pass gives the skipped look: 4 passed out of 5 with none failed reads
            // "4 / 5" beside the skipped icon.
            const [icon, look] = tests.some(hasFailed)
              ? [testFailed, classes.failed]
              : passed.length < tests.length
                ? [testSkipped, classes.skipped]
                : [testPassed, classes.passed]
            return (
              <li key={id} className={classes.item}>
                <Icon icon={icon} classesIcon={look} materialProps={{ fontSize: 'large' }} />
                <strong>{title}</strong>
                <span>{`${passed.length} / ${tests.length}`}</span>
                <Markup html={strings.diagnosticsInfo.totalPassedCaption} />
              </li>
            )
          })}
        </ul>
      </section>
      <hr />
    </>
  )
}

/** What there is to do, as far as the customer's answers ask for it. */
export function NextSteps({ strings, nextStepsCards = [] }: ReportProps) {
  const { classes } = useStepStyles()
  // When no card has its condition met, the heading goes as well.
  const cards = nextStepsCards.filter(({ condition }) => condition)
  if (cards.length === 0) return null
  return (
    <section className="avoidBreak">
      <Markup component="h4" className={classes.title} html={strings.next_steps_section_title} />
      <ul className={classes.list}>
        {cards.map(({ text, icon }) => (
          <li key={text} className={classes.item}>
            <Icon icon={icon} classesIcon={classes.icon} />
            <Markup className={classes.text} html={text} />
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * The decoration is painted as a background and the icon stands on top of it. Either can be there
 * without the other.
 */
export function FooterDecoration({ icons: { footerDecoration, footerIcon } }: ReportProps) {
  const { classes } = useFooterStyles()
  if (!footerDecoration && !footerIcon) return null
  // Encoding turns spaces and double quotes into escapes. A bare quote would end the url early and
  // spoil the style.
  const picture = footerDecoration && `url("${encodeURI(footerDecoration.icon)}")`
  return (
    <div className={classes.root} style={{ backgroundImage: picture }}>
      <Icon icon={footerIcon} />
    </div>
  )
}

const useTitleStyles = makeStyles({ name: 'TitlesOnly' })(({ palette, spacing }) => ({
  titles: { margin: spacing(2, 0, 4) },
  title: { margin: 0, fontSize: 44, fontWeight: 700, color: palette.primary.main },
  subtitle: { margin: 0, fontSize: 26, fontWeight: 300 },
}))

/**
 * The padding at the start makes room for the square markers, which lie outside the text of the
 * items.
 */
const useDeviceStyles = makeStyles({ name: 'DeviceInformationSimple' })(({ palette, spacing }) => ({
  title: { margin: spacing(0, 0, 2), fontSize: 28, color: palette.primary.main },
  list: {
    display: 'grid',
    gridTemplateColumns: 'repeat(3, 1fr)',
    gap: spacing(2, 3),
    margin: 0,
    paddingInlineStart: 24,
  },
  item: { listStyle: 'square', overflowWrap: 'anywhere' },
}))

const useReviewStyles = makeStyles({ name: 'AccountReview' })(({ palette, spacing }) => ({
  title: { margin: 0, fontSize: 28, fontWeight: 700, color: palette.primary.main },
  list: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: spacing(2, 4), margin: 0, padding: 0 },
  item: { display: 'flex', gap: spacing(1.5) },
  icon: { flex: 'none', maxWidth: 24, maxHeight: 24, color: palette.primary.main },
}))

/**
 * The three looks differ in colour only. The maximum width holds back icons that come as large
 * pictures.
 */
const useCategoryStyles = makeStyles({ name: 'DiagnosticsCategories' })(({ palette, spacing }) => ({
  title: { margin: spacing(0, 0, 2), fontSize: 28, color: palette.primary.main },
  list: { display: 'grid', gridTemplateColumns: 'repeat(5, 1fr)', gap: spacing(3, 2), margin: 0, padding: 0 },
  item: { display: 'flex', flexDirection: 'column', alignItems: 'center', textAlign: 'center' },
  passed: { maxWidth: 40, color: palette.success.main },
  failed: { maxWidth: 40, color: palette.error.main },
  skipped: { maxWidth: 40, color: palette.text.secondary },
}))

/**
 * The text is light so that the words marked up as bold or emphasised stand out in the primary
 * colour.
 */
const useStepStyles = makeStyles({ name: 'NextSteps' })(({ palette, spacing }) => ({
  title: { margin: spacing(0, 0, 2), fontSize: 28, fontWeight: 700, color: palette.primary.main },
  list: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: spacing(2, 4), margin: 0, padding: 0 },
  item: { display: 'flex', alignItems: 'center', gap: spacing(1.5) },
  icon: { flex: 'none', maxWidth: 40, maxHeight: 40, color: palette.primary.main },
  text: { fontWeight: 300, '& b, & strong, & em': { color: palette.primary.main } },
}))

/**
 * The picture fills the whole strip and is cut where it does not fit, starting from the bottom
 * right corner, which stays visible.
 */
const useFooterStyles = makeStyles({ name: 'FooterDecoration' })({
  root: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'flex-end',
    height: 144,
    paddingInlineEnd: 55,
    background: 'no-repeat right bottom / cover',
  },
})
