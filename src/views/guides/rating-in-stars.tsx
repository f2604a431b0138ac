import { Button, IconButton, Link, Portal, Snackbar, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ContentView, StarRating } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'
import { TextFieldWithKeyboard } from '../widgets/keyboard/text-field-with-keyboard.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useTimeout } from '../widgets/use-timeout.ts'

type Step = 'rate' | 'tellMore' | 'write' | 'thanked' | 'over'
type RatingProps = StarRating & Pick<ViewProps<ContentView>, 'event'>

/** Asks how the customer likes the page, and whether they want to say more about that. */
export function RatingInStars({ pageId, rating, tellUsMore, feedback, toast, event }: RatingProps) {
  const { classes } = useStyles()
  const [step, setStep] = useState<Step>('rate')
  const [stars, setStars] = useState<number | null>(null)
  const [given, setGiven] = useState<number | null>(null)
  // Whoever slips may choose another star before it counts.
  useTimeout(
    () => {
      if (stars === null || stars === given) return
      setGiven(stars)
      setStep('tellMore')
      event('rating', { pageId, givenRate: stars })
    },
    stars === null || stars === given ? undefined : (rating?.waitDurationMilliseconds ?? 500),
  )
  if (!rating) return null
  const answer = (action: 'cancel' | 'submit', text: string) => {
    event('feedback', { pageId, feedback: text, action })
    setStep(action === 'submit' ? 'thanked' : 'rate')
  }
  return (
    <section className={classes.rating}>
      {step !== 'thanked' && step !== 'over' && (
        <>
          <Markup component="p" variant="subtitle2" html={rating.description} />
          <div className={classes.stars}>
            {Array.from({ length: rating.numberOfStars }, (_, index) => index + 1).map(star => (
              <IconButton
                key={star}
                color="primary"
                aria-label={`${star}/${rating.numberOfStars}`}
                aria-pressed={star === stars}
                onClick={() => setStars(star)}
              >
                <MaterialIcon icon={stars !== null && star <= stars ? 'star' : 'star_border'} />
              </IconButton>
            ))}
          </div>
        </>
      )}
      {step === 'tellMore' && tellUsMore && (
        <Typography component="div" aria-live="polite">
          <Markup html={tellUsMore.preButtonQuestion} />{' '}
          <Link
            component="button"
            className={classes.more}
            onClick={() => {
              event('additionalRating', { pageId })
              setStep('write')
            }}
          >
            <Markup html={tellUsMore.action.strings.caption} />
          </Link>{' '}
          <Markup html={tellUsMore.postButtonQuestion} />
        </Typography>
      )}
      {step === 'write' && feedback && <Feedback {...feedback} onAnswer={answer} />}
      {toast?.toastMessage && (
        // A slide that it stood in would carry it out of sight.
        <Portal>
          <Snackbar
            open={step === 'thanked'}
            autoHideDuration={toast.durationInMilliseconds}
            message={toast.toastMessage}
            onClose={() => setStep('over')}
          />
        </Portal>
      )}
    </section>
  )
}

type FeedbackProps = NonNullable<StarRating['feedback']> & { onAnswer(action: 'cancel' | 'submit', text: string): void }

function Feedback({ title, description, inputText, maxInputLength, onAnswer, ...captions }: FeedbackProps) {
  const { cancelButton, submitButton, inputTextNoteOf, inputTextNoteChars } = captions
  const { label, placeholder, defaultValue = '', helperText } = inputText.strings
  const { classes } = useStyles()
  const [text, setText] = useState(defaultValue)
  useClosedByBack(() => onAnswer('cancel', text))
  return (
    <ViewDialog
      title={title}
      description={description}
      actions={
        <>
          <Button onClick={() => onAnswer('cancel', text)}>{cancelButton.strings.caption}</Button>
          <Button variant="contained" disabled={!text} onClick={() => onAnswer('submit', text)}>
            {submitButton.strings.caption}
          </Button>
        </>
      }
    >
      <TextFieldWithKeyboard
        multiline
        fullWidth
        autoFocus
        minRows={4}
        className={classes.field}
        label={label}
        placeholder={placeholder}
        value={text}
        helperText={`${helperText} ${text.length}${inputTextNoteOf}${maxInputLength}${inputTextNoteChars}`}
        onChange={({ target }) => setText(target.value.slice(0, maxInputLength))}
      />
    </ViewDialog>
  )
}

const useStyles = makeStyles({ name: 'StarRating' })(({ spacing }) => ({
  rating: { marginTop: spacing(4), '& p': { margin: 0 } },
  stars: { display: 'flex', marginInlineStart: -10 },
  more: { minHeight: 44, verticalAlign: 'baseline' },
  field: { marginTop: spacing(2) },
}))
