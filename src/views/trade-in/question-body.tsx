import { FormControlLabel, Radio, RadioGroup } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { CosmeticQuestionsView, QuestionChecklist, QuestionRadioOptions } from '#contracts/trade-in'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import type { useQuestion } from './use-question.ts'

interface QuestionBodyProps extends Pick<CosmeticQuestionsView['input'], 'title' | 'body'> {
  question: ReturnType<typeof useQuestion>
  /** Lists what is to be looked at line by line. */
  isPlainList?: boolean | undefined
}

/** What the question is about: a text, what to look at, or answers that take more than a word. */
export function QuestionBody({ title, body, question, isPlainList }: QuestionBodyProps) {
  const { classes, cx } = useStyles()
  const { radioOptions, selected, select } = question
  if (radioOptions) return <RadioAnswers title={title} options={radioOptions} selected={selected} onSelect={select} />
  if (typeof body !== 'object') return <Markup component="div" className={classes.body} html={body} />
  const { title: heading, description, checklist = [], icon } = body as QuestionChecklist
  return (
    <div className={classes.body}>
      <Markup component="p" html={[heading, description].filter(Boolean).join('<br>')} />
      <ul className={cx(classes.checklist, isPlainList && classes.plainList)}>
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

interface RadioAnswersProps {
  title: string
  options: QuestionRadioOptions['radioOptions']
  selected: string
  onSelect(id: string): void
}

export function RadioAnswers({ title, options, selected, onSelect }: RadioAnswersProps) {
  const { classes } = useStyles()
  return (
    <RadioGroup value={selected} onChange={(_, value) => onSelect(value)} aria-label={title}>
      {options.map(({ id, description }) => (
        <FormControlLabel
          key={id}
          value={id}
          control={<Radio />}
          label={<Markup html={description} />}
          className={classes.radioOption}
        />
      ))}
    </RadioGroup>
  )
}

const useStyles = makeStyles({ name: 'CosmeticQuestions' })(({ palette, spacing }) => ({
  body: { maxWidth: '100%', '& ul, & ol': { textAlign: 'start' } },
  checklist: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fit, minmax(min(100%, 160px), 1fr))',
    gap: spacing(1.5, 2),
    margin: spacing(2, 0, 0),
    padding: 0,
    listStyle: 'none',
  },
  plainList: { gridTemplateColumns: 'auto' },
  checklistItem: { display: 'flex', alignItems: 'center', gap: spacing(1) },
  checklistIcon: { maxWidth: 25, maxHeight: 20, color: palette.success.main },
  radioOption: { marginBottom: spacing(1), textAlign: 'start', '& .MuiRadio-root': { padding: 10 } },
}))
