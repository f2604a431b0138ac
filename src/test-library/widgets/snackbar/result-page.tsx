/*
 * Shows a message across the whole screen, in a dialog that rises from below, with an icon,
 * further texts and buttons at the foot. The texts come from `fullScreenVariant`, and where it has
 * no title, from the snackbar's own `message`. Buttons without a handler of their own go on
 * through `onContinue`.
 */
import { Button, Dialog, Slide, type SlideProps } from '@mui/material'
import { useId } from 'react'
import { Markup } from '#views/widgets'
import { Image } from '../image.tsx'
import type { TestSnackbarProps } from '../test-snackbar.tsx'
import { MessageText } from './message-text.tsx'
import { useSnackbarStyles } from './snackbar-styles.ts'

/** What a result page shows. `createFullScreenProps` makes it of a test's configuration. */
export interface FullScreenResultProps {
  icon?: string | undefined
  /**
   * Goes before the `message`. An empty one counts as none.
   */
  title?: string | undefined
  description?: string | undefined
  /** May hold markup. */
  additional?: string | undefined
  /** For every button. */
  buttonCaption?: string | undefined
}

/** The message, as a rule a result, on a page of its own. */
export function ResultPage({
  open,
  message,
  action,
  testParams,
  fullScreenVariant = {},
  onContinue,
}: TestSnackbarProps) {
  const { icon, title, description, additional, buttonCaption } = fullScreenVariant
  const { classes } = useSnackbarStyles()
  // Without `action` there is one button, which takes its caption and its handler from the
  // fallbacks below. An empty list is kept as it is and leaves the page without buttons.
  const buttons = action ?? [{ id: 'continue' }]
  // Ties the dialog to its title, so that screen readers announce it by that.
  const id = useId()
  // The dialog gets no `onClose`, so the Escape key doesn't close it: the customer leaves by a
  // button.
  return (
    <Dialog fullScreen open={open} aria-labelledby={id} slots={{ transition: FromBelow }}>
      <div className={classes.fullscreenContainer}>
        <Image src={icon} className={classes.fullscreenIcon} alt="result-icon" />
        <MessageText id={id} variant="h2" className={classes.fullscreenTitle}>
          {title || message}
        </MessageText>
        <Markup component="p" variant="subtitle1" className={classes.fullscreenBody} html={description} />
        <Markup component="div" className={classes.fullscreenAdditional} html={additional} />
      </div>
      <div className={classes.fullscreenActionsContainer}>
        {buttons.map((button, place) => {
          // An entry of false turns into an empty object and is still drawn, as a contained button
          // that calls `onContinue`. The shared `buttonCaption` goes before a button's own text,
          // and `strings.next` is the last resort.
          const { text, variant = 'contained', onClick = onContinue, disabled = false } = button || {}
          return (
            <Button
              // biome-ignore lint/suspicious/noArrayIndexKey: every entry is a button, an empty one too
              key={place}
              className={classes.fullscreenButton}
              variant={variant}
              disabled={disabled}
              onClick={() => onClick?.()}
            >
              {buttonCaption || text || testParams.strings.next}
            </Button>
          )
        })}
      </div>
    </Dialog>
  )
}

/**
 * Defined outside `ResultPage` so that it stays the same component from one render to the next.
 * Made anew inside, it would be mounted again each time and lose its transition.
 */
function FromBelow(props: SlideProps) {
  return <Slide direction="up" {...props} />
}
