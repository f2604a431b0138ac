/*
 * Shows one question and finishes either through a continue button or, in one-press mode, as soon
 * as an answer is pressed. `useQuestion` supplies the selection, the finishing and the state of
 * the explanation, while this component adds the timing. When there is an error message, the
 * continue button is held for an interval; otherwise it waits for a selection. The explanation,
 * when open, takes the place of the whole page.
 */
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { CosmeticQuestionsView } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { useTimeout } from '../widgets/use-timeout.ts'
import { CustomToggleButton } from './custom-toggle-button.tsx'
import { ExplanationPage } from './explanation-page.tsx'
import { QuestionBody } from './question-body.tsx'
import { useQuestion } from './use-question.ts'

type Props = ViewProps<CosmeticQuestionsView>

/** One question about the phone, with its answers below it. */
export function CosmeticQuestions(props: Props) {
  const { id, title, subtitle, icon, body, options, explanation, continueWhenOptionSelected } = props
  const { classes, cx } = useStyles()
  const question = useQuestion(props)
  const { selected, finish, isExplained, toggleExplanation } = question
  // A missing interval and one of 0 both become 5000 ms.
  const interval = props.checkInterval || 5000
  const [isHeld, hold] = useState(true)
  // This timer alone releases the button. The countdown below is only for display and runs beside
  // it.
  useTimeout(() => hold(false), interval)
  const secondsLeft = useCountdown(interval / 1000)

  const choose = (optionId: string) => {
    question.choose(optionId)
    // The id is passed along because `selected` still holds the previous choice during this
    // render.
    if (continueWhenOptionSelected) finish(optionId)
  }
  // The hooks above have already run, so the hold and the countdown go on while the explanation is
  // open.
  if (explanation && isExplained) {
    return (
      <ExplanationPage
        {...explanation.explanatoryContent}
        onClose={toggleExplanation}
        classes={{
          container: classes.explanationContainer,
          title: classes.explanationTitle,
          body: classes.explanationBodyContainer,
        }}
      />
    )
  }
  // Radio options, where the question has them, take the place of these buttons.
  const answers = options.length > 0 && !question.radioOptions && (
    <div className={classes.options}>
      {options.map((option, index) => (
        <AnswerButton
          key={option.id}
          {...props}
          isFirst={index === 0}
          isSelected={option.id === selected}
          onPress={() => choose(option.id)}
        >
          <Markup html={option.caption} />
        </AnswerButton>
      ))}
    </div>
  )
  // An error message changes what holds the continue button: then only the timer counts, even if
  // nothing is selected. Without one, the button is held for as long as the selection is empty.
  return (
    <Page
      isCentred
      classes={{
        root: cx(classes.container, `cosmeticQuestions-${id}`),
        content: classes.question,
        actions: classes.actions,
      }}
      actions={
        <>
          {answers}
          <ContinueButton
            {...props}
            isHeld={props.errorMessage ? isHeld : selected === ''}
            secondsLeft={secondsLeft}
            onContinue={() => finish()}
          />
        </>
      }
    >
      {icon && <Icon icon={icon} classesIcon={classes.icon} />}
      <div className={classes.heading}>
        <Markup component="h2" variant="h2" className={classes.title} html={title} />
        <Markup component="p" className={classes.subtitle} html={subtitle} />
      </div>
      <QuestionBody title={title} body={body} question={question} />
      {explanation?.initialCaption && (
        <CustomButton className={classes.explanationLink} onClick={toggleExplanation}>
          <Markup html={explanation.initialCaption} />
        </CustomButton>
      )}
    </Page>
  )
}

interface AnswerButtonProps extends Props {
  isFirst: boolean
  isSelected: boolean
  onPress(): void
}

/**
 * In the usual mode an answer is a toggle that shows its state. In one-press mode it is an
 * ordinary button, since pressing it finishes the question.
 */
function AnswerButton({ continueWhenOptionSelected, useIndexedColor, ...answer }: AnswerButtonProps) {
  const { children, isFirst, isSelected, onPress } = answer
  if (!continueWhenOptionSelected) {
    return (
      <CustomToggleButton selected={isSelected} onClick={onPress}>
        {children}
      </CustomToggleButton>
    )
  }
  // With `useIndexedColor` the look depends on position, not on selection: the first answer is
  // filled in the secondary colour, the others are outlined in the primary one. Without it, the
  // selected answer is filled and all are primary.
  const isFilled = useIndexedColor ? isFirst : isSelected
  const color = useIndexedColor && isFirst ? 'secondary' : 'primary'
  return (
    <CustomButton variant={isFilled ? 'contained' : 'outlined'} color={color} onClick={onPress}>
      {children}
    </CustomButton>
  )
}

interface ContinueButtonProps extends Props {
  isHeld: boolean
  secondsLeft: number
  onContinue(): void
}

/** While something stands in the way, it says so, and can be pressed only after a while. */
function ContinueButton({ isHeld, secondsLeft, onContinue, ...question }: ContinueButtonProps) {
  const { continueCaption, continueWhenOptionSelected, continueButtonCaptionSeconds, errorMessage } = question
  const { classes } = useStyles()
  // One-press mode needs no button of its own, except with an error, when the message and a way on
  // must appear.
  if (!continueCaption || (continueWhenOptionSelected && !errorMessage)) return null
  // The seconds replace the caption only with an error, the flag set and time remaining. At 0 the
  // caption returns.
  const isCounting = errorMessage && question.showIntervalTimerOnButton && secondsLeft > 0
  return (
    <>
      <CustomButton variant="contained" disabled={isHeld} onClick={onContinue} className={classes.continueButton}>
        {isCounting ? `${secondsLeft}${continueButtonCaptionSeconds ?? ''}` : <Markup html={continueCaption} />}
      </CustomButton>
      <Markup component="p" role="alert" className={classes.errorMessage} html={errorMessage} />
    </>
  )
}

/**
 * Counts down once a second from the value given on the first render; a later change of `seconds`
 * doesn't restart it. From 5 it gives 5, 4, 3, 2, 1, 0 and stops. An interval of 2500 ms starts at
 * 2.5 and ends at -0.5, which is why callers test for more than 0.
 */
function useCountdown(seconds: number): number {
  const [left, setLeft] = useState(seconds)
  const isOver = left <= 0
  useEffect(() => {
    if (isOver) return
    // The updater form is needed because one interval serves all the ticks and would otherwise
    // keep subtracting from the first value. The effect depends on `isOver`, not on `left`, so the
    // interval is set once and cleared when the count ends.
    const timer = setInterval(() => setLeft(before => before - 1), 1000)
    return () => clearInterval(timer)
  }, [isOver])
  return left
}

/**
 * Answers start at 120px wide and grow to fill the row, wrapping when they no longer fit. On low
 * screens the actions stand side by side to save height.
 */
const useStyles = makeStyles({ name: 'CosmeticQuestions' })(({ palette, spacing }) => ({
  container: {},
  question: {},
  icon: { width: 50, height: 50, fontSize: 50, color: palette.primary.main },
  heading: {},
  title: {},
  subtitle: { marginTop: spacing(1), color: palette.text.secondary },
  /** First the answers, then the way on. */
  actions: { [lowScreen]: { flexDirection: 'row' } },
  options: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), '& > *': { flex: '1 1 120px' } },
  continueButton: {},
  errorMessage: { color: palette.error.main },
  explanationLink: {},
  explanationContainer: {},
  explanationTitle: {},
  explanationBodyContainer: {},
}))
