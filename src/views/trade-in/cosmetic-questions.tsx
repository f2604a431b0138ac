import { FormControlLabel, Radio, RadioGroup } from '@mui/material'
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { CosmeticQuestionsView, QuestionChecklist, QuestionRadioOptions } from '#contracts/trade-in'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useTimeout } from '../widgets/use-timeout.ts'
import { CustomToggleButton } from './custom-toggle-button.tsx'
import { ExplanationPage } from './explanation-page.tsx'

type Props = ViewProps<CosmeticQuestionsView>

const hasRadioOptions = (body: Props['body']): body is QuestionRadioOptions =>
  typeof body === 'object' && 'radioOptions' in body

/** One question about the phone, with its answers below it. */
export function CosmeticQuestions(props: Props) {
  const { id, title, subtitle, icon, body, options, explanation, continueWhenOptionSelected, done, event } = props
  const { classes, cx } = useStyles()
  const radioOptions = hasRadioOptions(body) ? body.radioOptions : undefined
  const [selected, select] = useState(
    () => (radioOptions?.find(({ checked }) => checked) ?? options.find(option => option.defaultSelected))?.id ?? '',
  )
  const [isExplained, explain] = useState(false)
  const interval = props.checkInterval || 5000
  const [isHeld, hold] = useState(true)
  useTimeout(() => hold(false), interval)
  const secondsLeft = useCountdown(interval / 1000)

  const finish = (optionId = selected) => {
    const { result } = options.find(option => option.id === optionId) ?? {}
    done({ optionSelected: { optionId, result } })
  }
  const choose = (optionId: string) => {
    select(optionId)
    event('optionSelected', { optionId })
    if (continueWhenOptionSelected) finish(optionId)
  }
  const toggleExplanation = () => {
    event('explanationSelected', { status: isExplained ? 'end' : 'start' })
    explain(!isExplained)
  }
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
  const answers = options.length > 0 && !radioOptions && (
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
  return (
    <Page
      isCentred
      classes={{ root: cx(classes.container, `cosmeticQuestions-${id}`), content: classes.question }}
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
      {radioOptions ? (
        <RadioGroup value={selected} onChange={(_, value) => select(value)} aria-label={title}>
          {radioOptions.map(option => (
            <FormControlLabel
              key={option.id}
              value={option.id}
              control={<Radio />}
              label={<Markup html={option.description} />}
              className={classes.radioOption}
            />
          ))}
        </RadioGroup>
      ) : (
        <Body body={body as string | QuestionChecklist | undefined} />
      )}
      {explanation?.initialCaption && (
        <CustomButton className={classes.explanationLink} onClick={toggleExplanation}>
          <Markup html={explanation.initialCaption} />
        </CustomButton>
      )}
    </Page>
  )
}

function Body({ body }: { body: string | QuestionChecklist | undefined }) {
  const { classes } = useStyles()
  if (typeof body !== 'object') return <Markup component="div" className={classes.body} html={body} />
  const { title, description, checklist = [], icon } = body
  return (
    <div className={classes.body}>
      <Markup component="p" html={[title, description].filter(Boolean).join('<br>')} />
      <ul className={classes.checklist}>
        {checklist.map(item => (
          <li key={item.caption} className={classes.checklistItem}>
            <Icon icon={icon ?? item.icon} classesIcon={classes.checklistIcon} />
            <Markup html={item.caption} />
          </li>
        ))}
      </ul>
    </div>
  )
}

interface AnswerButtonProps extends Props {
  isFirst: boolean
  isSelected: boolean
  onPress(): void
}

function AnswerButton({ continueWhenOptionSelected, useIndexedColor, ...answer }: AnswerButtonProps) {
  const { children, isFirst, isSelected, onPress } = answer
  if (!continueWhenOptionSelected) {
    return (
      <CustomToggleButton selected={isSelected} onClick={onPress}>
        {children}
      </CustomToggleButton>
    )
  }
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
  if (!continueCaption || (continueWhenOptionSelected && !errorMessage)) return null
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

function useCountdown(seconds: number): number {
  const [left, setLeft] = useState(seconds)
  const isOver = left <= 0
  useEffect(() => {
    if (isOver) return
    const timer = setInterval(() => setLeft(before => before - 1), 1000)
    return () => clearInterval(timer)
  }, [isOver])
  return left
}

const useStyles = makeStyles({ name: 'CosmeticQuestions' })(({ palette, spacing }) => ({
  container: {},
  question: {},
  icon: { width: 50, height: 50, fontSize: 50, color: palette.primary.main },
  heading: {},
  title: {},
  subtitle: { marginTop: spacing(1), color: palette.text.secondary },
  body: { maxWidth: '100%', '& ul, & ol': { textAlign: 'start' } },
  checklist: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fit, minmax(min(100%, 160px), 1fr))',
    gap: spacing(1.5, 2),
    margin: spacing(2, 0, 0),
    padding: 0,
    listStyle: 'none',
  },
  checklistItem: { display: 'flex', alignItems: 'center', gap: spacing(1) },
  checklistIcon: { maxWidth: 25, maxHeight: 20, color: palette.success.main },
  radioOption: { marginBottom: spacing(1), textAlign: 'start', '& .MuiRadio-root': { padding: 10 } },
  options: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), '& > *': { flex: '1 1 120px' } },
  continueButton: {},
  errorMessage: { color: palette.error.main },
  explanationLink: {},
  explanationContainer: {},
  explanationTitle: {},
  explanationBodyContainer: {},
}))
