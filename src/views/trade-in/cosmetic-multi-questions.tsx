/*
 * Shows a list of questions with radio buttons and hands over all the answers at once when the
 * user continues. The answers live in the page component, which passes each question its chosen
 * option and takes back choices through callbacks. A question's explanation appears either as a
 * tooltip or as a page that takes the place of the list. Since the answers are kept above both,
 * they outlast a visit to that page.
 */
import { FormControlLabel, IconButton, Paper, Radio, RadioGroup, Tooltip } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { CosmeticMultiQuestionsView, OneOfQuestions, QuestionAnswer } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { ExplanationPage } from './explanation-page.tsx'

/** Several questions on one page, to be answered together. */
export function CosmeticMultiQuestions(props: ViewProps<CosmeticMultiQuestionsView>) {
  const { questions, showRibbon, strings, event, done } = props
  const { classes } = useStyles()
  // Reads the preselected options only on the first render, so questions that arrive later don't
  // alter the answers.
  const [answers, setAnswers] = useState<QuestionAnswer[]>(() =>
    questions.flatMap(({ id, options = [] }) => {
      // A default counts only if it is the single one. With two options marked, the question
      // starts unanswered.
      const [known, ...others] = options.filter(({ defaultSelected }) => defaultSelected)
      return known && others.length === 0 ? { questionId: id, optionId: known.id, result: known.result } : []
    }),
  )
  // The question whose full-page explanation is open, or undefined while the list shows.
  const [explained, explain] = useState<OneOfQuestions>()
  // Questions without options are not displayed, so they must not be counted, or the page could
  // never be finished. With three answerable questions and one default, the button stays disabled
  // at 1 < 3 and opens at 3.
  const answerable = questions.filter(({ options = [] }) => options.length > 0)
  const answer = ({ id, options = [] }: OneOfQuestions, optionId: string) => {
    const { result } = options.find(option => option.id === optionId) ?? {}
    event('optionSelected', { questionId: id, optionId })
    // The old answer to the same question is taken out first, so each question has at most one and
    // the count above stays right. A changed answer moves to the end: the list follows the order
    // of answering, not that of the questions. Question ids must therefore be unique.
    setAnswers([...answers.filter(({ questionId }) => questionId !== id), { questionId: id, optionId, result }])
  }
  // Comes after all the hooks, which React needs to run in the same order on every render.
  if (explained?.explanation) {
    const close = () => {
      // Pairs with the `start` event sent when the explanation was opened.
      event('explanationSelected', { status: 'end' })
      explain(undefined)
    }
    return (
      <ExplanationPage
        {...explained.explanation.explanatoryContent}
        onClose={close}
        classes={{
          container: classes.explanationContainer,
          title: classes.explanationTitle,
          body: classes.explanationBodyContainer,
        }}
      />
    )
  }
  return (
    <Page
      title={strings.title}
      subtitle={strings.description}
      classes={{ title: classes.title }}
      actions={
        <CustomButton
          variant="contained"
          disabled={answers.length < answerable.length}
          onClick={() => done({ answers })}
        >
          {strings.continueButtonCaption}
        </CustomButton>
      }
    >
      {showRibbon && <Markup className={classes.ribbon} html={strings.ribbonTitleCaption} />}
      <div className={classes.questions}>
        {questions.map(question => (
          <Question
            key={question.id}
            question={question}
            chosen={answers.find(({ questionId }) => questionId === question.id)?.optionId}
            onChoose={optionId => answer(question, optionId)}
            onExplain={() => {
              event('explanationSelected', { status: 'start' })
              explain(question)
            }}
          />
        ))}
      </div>
    </Page>
  )
}

interface QuestionProps {
  question: OneOfQuestions
  /**
   * Undefined until the question has an answer.
   */
  chosen: string | undefined
  onChoose(optionId: string): void
  onExplain(): void
}

/**
 * The empty default keeps the radio group controlled from the start. With undefined, it would
 * begin uncontrolled and React's first real value would come as a switch between the two modes.
 */
function Question({ question, chosen = '', onChoose, onExplain }: QuestionProps) {
  const { title, options, explanation } = question
  const { classes } = useStyles()
  // Ties the radio group to its heading, so that screen readers announce the question with the
  // options.
  const titleId = useId()
  if (!options?.length) return null
  // The explanation may bring its own icon; otherwise a question mark is used.
  const icon = explanation?.icon ?? { icon: 'help_outline' }
  // With `fullScreenExplanation` the icon button calls `onExplain`; otherwise the caption itself
  // is the tooltip's text. A touch delay of 0 opens that tooltip on a tap, not just on a long
  // press.
  return (
    <Paper elevation={0} className={classes.question}>
      <div className={classes.questionTitle}>
        <Markup component="h3" variant="h5" id={titleId} html={title} />
        {explanation?.fullScreenExplanation && (
          <IconButton aria-label={explanation.initialCaption} onClick={onExplain}>
            <Icon icon={icon} />
          </IconButton>
        )}
        {explanation && !explanation.fullScreenExplanation && (
          <Tooltip title={<Markup html={explanation.initialCaption} />} enterTouchDelay={0}>
            <IconButton aria-label={title}>
              <Icon icon={icon} />
            </IconButton>
          </Tooltip>
        )}
      </div>
      <RadioGroup row aria-labelledby={titleId} value={chosen} onChange={(_, optionId) => onChoose(optionId)}>
        {options.map(({ id, caption }) => (
          <FormControlLabel
            key={id}
            value={id}
            control={<Radio className={classes.radio} />}
            label={<Markup html={caption} />}
          />
        ))}
      </RadioGroup>
    </Paper>
  )
}

/**
 * The title's minimum height keeps the rows alike whether or not they hold an icon button.
 */
const useStyles = makeStyles({ name: 'CosmeticMultiQuestions' })(({ palette, shape, spacing }) => ({
  title: {},
  ribbon: {
    alignSelf: 'flex-start',
    marginTop: spacing(1),
    padding: spacing(0.25, 1),
    border: `1px solid ${palette.success.main}`,
    borderRadius: 4,
    color: palette.success.main,
    fontWeight: 600,
  },
  questions: { display: 'grid', gap: spacing(1.5), marginTop: spacing(3) },
  question: { padding: spacing(1.5, 2), borderRadius: shape.borderRadius },
  questionTitle: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', minHeight: 40 },
  radio: { padding: 10 },
  explanationContainer: {},
  explanationTitle: {},
  explanationBodyContainer: {},
}))
