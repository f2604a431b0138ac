/*
 * Puts one question on a card, and swaps the whole card for an explanation while that is open. A
 * single useQuestion call supplies the selected answer and the callbacks, which the option
 * buttons, the question body and the continue button share. An option calls choose with its id,
 * and the continue button calls finish once an answer is there or none is needed.
 */
import { Divider } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { CosmeticQuestionsView } from '#contracts/trade-in'
import type { ViewProps } from '../../display/view-props.ts'
import { CustomToggleButton } from '../../trade-in/custom-toggle-button.tsx'
import { QuestionBody } from '../../trade-in/question-body.tsx'
import { useQuestion } from '../../trade-in/use-question.ts'
import { CustomMuiButton } from '../../widgets/buttons/custom-mui-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { CardPage } from './card-page.tsx'
import { Explanation } from './explanation.tsx'

/** One question about the phone on a card, with what explains it below. */
export function QuessiteCosmeticQuestions(props: ViewProps<CosmeticQuestionsView>) {
  const { title, subtitle, icon, body, options, continueCaption, errorMessage, explanation, additionalMessage } = props
  const { classes, cx } = useStyles()
  // Has to run before the early return below, as the order of hooks may not change between
  // renders. Since it belongs to this component and not to the card, state kept in it outlives
  // opening and closing the explanation.
  const question = useQuestion(props)
  const { radioOptions, selected, choose, finish, isExplained, toggleExplanation } = question
  // The explanation takes the place of the card instead of lying over it. It closes with the same
  // toggle that the button below the card opens it with.
  if (explanation && isExplained) {
    // Fits the explanatory content to the shape that Explanation takes, with its one button as a
    // list of one option. The icon is given only for a truthy backArrow; without it Explanation
    // draws no header and so no arrow back.
    const { title: heading, body: description, buttonCaption = '', backArrow } = explanation.explanatoryContent
    return (
      <Explanation
        content={{
          title: heading,
          description,
          options: [{ id: '', caption: buttonCaption }],
          icon: backArrow ? { icon: 'arrow_back' } : undefined,
        }}
        onClose={toggleExplanation}
      />
    )
  }
  // Even an empty radioOptions array counts as a question to answer. With two options and nothing
  // selected the continue button is shown but disabled, and a selected id enables it. With neither
  // kind of option it is enabled from the start, but appears only if it has a caption.
  const needsAnswer = radioOptions !== undefined || options.length > 0
  // Radio options take precedence: if both kinds are given, the plain options get no buttons here,
  // and the question body receives the question object that holds the radio ones.
  const hasButtons = options.length > 0 && !radioOptions
  // Finish is called through an arrow function so that the click event does not reach it as an
  // argument. The divider stands in for the icon when there is none.
  return (
    <CardPage
      classes={{ root: classes.container, content: cx(classes.paper, !needsAnswer && classes.centred) }}
      actions={
        <>
          {hasButtons && (
            <div className={classes.optionsContainer}>
              {options.map(({ id, caption }) => (
                <CustomToggleButton
                  key={id}
                  className={id === selected ? '' : classes.option}
                  selected={id === selected}
                  onClick={() => choose(id)}
                >
                  <Markup html={caption} />
                </CustomToggleButton>
              ))}
            </div>
          )}
          <Markup component="p" role="alert" className={classes.error} html={errorMessage} />
          {(needsAnswer || continueCaption) && (
            <CustomMuiButton
              fullWidth
              variant="contained"
              className={classes.continueContainer}
              disabled={needsAnswer && !selected}
              onClick={() => finish()}
            >
              <Markup html={continueCaption} />
            </CustomMuiButton>
          )}
        </>
      }
      below={
        (explanation?.initialCaption || additionalMessage) && (
          <>
            {explanation?.initialCaption && (
              <CustomMuiButton className={classes.cosmeticExplanation} onClick={toggleExplanation}>
                <Markup html={explanation.initialCaption} />
              </CustomMuiButton>
            )}
            <Markup component="p" variant="body2" className={classes.additionalMessage} html={additionalMessage} />
          </>
        )
      }
    >
      <Icon icon={icon} classesIcon={classes.icon} />
      <Markup component="h2" variant="h2" className={classes.title} html={title} />
      {!icon && <Divider className={classes.divider} />}
      <Markup component="p" className={classes.cosmeticSubtitle} html={subtitle} />
      <div className={classes.body}>
        <QuestionBody
          title={title}
          body={body}
          question={question}
          isPlainList={props.showMultiOptionSelectedChecklist}
        />
      </div>
    </CardPage>
  )
}

/**
 * The body gets its top margin only if something is rendered in it, so an empty one leaves no gap.
 * Options start from 120px and grow: with 8px gaps and short captions, a row of 400px holds three
 * (3 × 120 + 2 × 8 = 376), and a fourth wraps and fills its own row.
 */
const useStyles = makeStyles({ name: 'CosmeticQuestions' })(({ palette, spacing }) => ({
  container: {},
  paper: {},
  centred: { textAlign: 'center' },
  icon: {
    alignSelf: 'center',
    width: 50,
    height: 50,
    marginBottom: spacing(2),
    fontSize: 50,
    color: palette.primary.main,
  },
  title: {},
  divider: { margin: spacing(2, 0, 1) },
  cosmeticSubtitle: { marginTop: spacing(1), color: palette.text.secondary },
  body: { '&:not(:empty)': { marginTop: spacing(2) } },
  /** Answers of equal width, side by side as far as their words fit. */
  optionsContainer: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), '& > *': { flex: '1 1 120px' } },
  /** On a card its shadow alone would not make it a button. */
  option: { border: `1px solid ${palette.grey[palette.mode === 'light' ? 400 : 600]}`, boxShadow: 'none' },
  continueContainer: { marginTop: spacing(1) },
  cosmeticExplanation: { color: palette.text.secondary },
  additionalMessage: { color: palette.text.secondary },
  error: { color: palette.error.main },
}))
