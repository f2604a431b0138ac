/*
 * Shows a message in a sheet that slides up from the bottom, with icons above the text and large
 * buttons below it. If there is an explanation, a link swaps the whole content for it, and
 * returning swaps it back. `Sheet` holds that switch and sorts the actions; `Explanation` and
 * `SheetButton` draw what they are given.
 */
import { Button, IconButton, Paper, Slide } from '@mui/material'
import { useState } from 'react'
import { Markup, useClosedByBack } from '#views/widgets'
import { Image } from '../image.tsx'
import type { SnackbarAction, SnackbarExplanation, TestSnackbarProps } from '../test-snackbar.tsx'
import { BackButton } from './back-button.tsx'
import { MessageText } from './message-text.tsx'
import { useSnackbarStyles } from './snackbar-styles.ts'

interface SheetProps extends TestSnackbarProps {
  /**
   * Entries may be false or missing, so that callers can write a condition in the list. They are
   * sorted out before drawing.
   */
  actions: NonNullable<TestSnackbarProps['action']>
  /** Whether the test itself has an answer that most people give. Its sheet is larger. */
  hasMainAction: boolean
}

/** The message in a sheet that rises from the bottom, with large buttons and maybe an explanation. */
export function Sheet({
  open,
  actions,
  hasMainAction,
  message,
  submessage,
  snackbarGif,
  explanation,
  ...more
}: SheetProps) {
  const { snackbarOptions, resourcesOverride } = more.testParams
  const { classes, cx } = useSnackbarStyles()
  // Counts only together with an `explanation`: if that is taken away, the message is shown again.
  const [isExplaining, setExplaining] = useState(false)
  // A list such as `[allowSkip && {...}]` becomes `[false]` without the offer and is empty after
  // this, so no row of buttons is drawn. The loose comparison covers both null and undefined.
  const given = actions.filter(action => action !== false && action != null)
  // Their `text` isn't seen but serves as the label for screen readers. The `id` is the React key
  // and has to be unique among the icons, as it has to be among the buttons.
  const icons = given.filter(({ type }) => type === 'icon')
  // An action of any type other than these two isn't drawn.
  const buttons = given.filter(({ type }) => type === 'normal')

  // The content is mounted when the sheet opens and removed after it has slid out, so a closed
  // sheet leaves nothing on the page.
  return (
    <Slide in={open} direction="up" mountOnEnter unmountOnExit>
      <Paper
        square
        role="region"
        aria-live="polite"
        className={cx(
          classes.slideupContainer,
          !hasMainAction && classes.slideupContainerMini,
          explanation && classes.slideupContainerExplanationModeFixHeight,
          isExplaining && classes.slideupContainerExplanationMode,
        )}
      >
        {explanation && isExplaining ? (
          <Explanation {...explanation} backIcon={resourcesOverride?.backIcon} onReturn={() => setExplaining(false)} />
        ) : (
          <div
            className={cx(
              classes.slideupBody,
              !hasMainAction && classes.slideupBodyMini,
              explanation && classes.slideupBodyWithExplanation,
              icons.length > 0 && classes.silideupBodyWithIcon,
            )}
          >
            {icons.length > 0 && (
              <div className={classes.slideupIconContainer}>
                {icons.map(({ id, text, icon, colorVariant = 'default', disabled = false, onClick }) => (
                  <IconButton
                    key={id}
                    className={classes.slideupButtonIcon}
                    aria-label={text}
                    color={colorVariant}
                    disabled={disabled}
                    onClick={onClick}
                  >
                    {icon}
                  </IconButton>
                ))}
              </div>
            )}
            {snackbarGif && <img src={snackbarGif} alt="Snackbar Gif" />}
            <div className={classes.slideupTextContainer}>
              <MessageText
                variant="h4"
                className={cx(
                  classes.slideupCaption,
                  !hasMainAction && classes.slideupCaptionMini,
                  Boolean(submessage) && classes.slideupCaptionBold,
                )}
              >
                {message}
              </MessageText>
              <MessageText className={classes.slideupMessage}>{submessage}</MessageText>
            </div>
            {buttons.length > 0 && (
              <div
                className={cx(
                  classes.slideupButtonsContainer,
                  snackbarOptions.verticalActions && classes.verticalActions,
                )}
              >
                {buttons.map(action => (
                  <SheetButton key={action.id} {...action} />
                ))}
              </div>
            )}
            {explanation && (
              <Button className={classes.explanationModeLink} onClick={() => setExplaining(true)}>
                {explanation.linkCaption}
              </Button>
            )}
          </div>
        )}
      </Paper>
    </Slide>
  )
}

/**
 * An action's own `variant` and `colorVariant` go first, and `main` decides the rest. With `main`
 * alone the button is contained and primary; with nothing set it is outlined and inherits its
 * colour.
 */
function SheetButton({ text, main = false, variant, colorVariant, disabled = false, onClick }: SnackbarAction) {
  const { classes } = useSnackbarStyles()
  // `IconButton` knows the colour "default" but `Button` doesn't, so it is passed on as "inherit"
  // below. An action can thus ask for "default" and stay contained through `main`.
  const color = colorVariant ?? (main ? 'primary' : 'default')
  return (
    <Button
      className={classes.slideupButton}
      variant={variant ?? (main ? 'contained' : 'outlined')}
      color={color === 'default' ? 'inherit' : color}
      disabled={disabled}
      onClick={onClick}
    >
      {text}
    </Button>
  )
}

interface ExplanationProps extends SnackbarExplanation {
  backIcon: string | undefined
  /**
   * Called by the arrow at the top and the button at the bottom alike, and handed to
   * `useClosedByBack` as well.
   */
  onReturn(): void
}

function Explanation({ title, image, body, returnButtonCaption, backIcon, onReturn }: ExplanationProps) {
  const { classes } = useSnackbarStyles()
  // Belongs here and not in `Sheet`: this component is mounted only while the explanation is being
  // read, so the hook isn't in force while the message is shown.
  useClosedByBack(onReturn)
  return (
    <>
      <BackButton picture={backIcon} className={classes.explanationModeBackButton} onClick={onReturn} />
      <div className={classes.explanationModeGrid}>
        <Markup component="h2" variant="h3" className={classes.explanationModeSlideupCaptionBold} html={title} />
        <Image src={image} className={classes.explanationImage} />
        <Markup component="div" className={classes.explanationModeBody} html={body} />
      </div>
      <Button variant="contained" className={classes.explanationModeButton} onClick={onReturn}>
        {returnButtonCaption}
      </Button>
    </>
  )
}
