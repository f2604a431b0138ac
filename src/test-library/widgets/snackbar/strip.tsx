/*
 * Shows a message in a narrow strip at the edge of the screen, with small buttons or icons beside
 * it. `Strip` works out the place of the text and how long the strip waits, `useColours` picks its
 * colours by the type of message, and `StripAction` draws the actions. When the time is up, the
 * strip doesn't close itself but calls a handler; closing is up to whoever passes `open`.
 */
import { Button, IconButton, Snackbar, SnackbarContent, useTheme } from '@mui/material'
import type { CSSProperties } from 'react'
import { useTimeout } from '#views/widgets'
import type { SnackbarOptions } from '../../registry/snackbar-options.ts'
import type { SnackbarAction, TestSnackbarProps } from '../test-snackbar.tsx'
import { MessageText } from './message-text.tsx'
import { useSnackbarStyles } from './snackbar-styles.ts'

type StripProps = TestSnackbarProps & { actions: NonNullable<TestSnackbarProps['action']> }

/** The message in a strip at the edge of the screen, with small buttons. */
export function Strip({ actions, open, message, testParams, testEnd = false, anchorOrigin, ...more }: StripProps) {
  const { type = 'normal', autoHideDuration, onAutoHide, onContinue } = more
  const options = testParams.snackbarOptions
  const { classes, cx } = useSnackbarStyles()
  const colours = useColours(type, options)

  // Goes by the length of the list, so an entry of false counts too, though nothing is drawn for
  // it.
  const isButtoned = actions.length > 0
  const isCentred =
    (!isButtoned && options.centerUnbuttonedSnackbar) || (testEnd && options.centerUnbuttonedTestEndSnackbar)
  // At the end of a test with a next button, `timeOutNextAction` holds even if it is undefined;
  // `autoHideDuration` doesn't step in for it.
  const timeLimit = testEnd && options.nextButtonShown ? options.timeOutNextAction : autoHideDuration
  // At the end of a test, running out of time counts as going on, unless `onAutoHide` says
  // otherwise. Elsewhere nothing happens without `onAutoHide`.
  const onTime = onAutoHide ?? (testEnd ? onContinue : undefined)
  // A closed strip has no timer, and a limit of 0 means none, not at once. With `testEnd`,
  // `nextButtonShown`, a `timeOutNextAction` of 5000 and no `onAutoHide`, the timer gets 5000 and
  // then calls `onContinue`.
  useTimeout(() => onTime?.(), open && timeLimit ? timeLimit : undefined)

  return (
    <Snackbar
      open={open}
      className={classes.notchPadding}
      anchorOrigin={{ vertical: 'bottom', horizontal: 'center', ...anchorOrigin }}
    >
      <SnackbarContent
        style={colours}
        classes={{
          root: cx(!message && classes.wordless),
          message: cx(classes.snackbarMessageStyle, isCentred && classes.centeredMessage),
        }}
        message={<MessageText className={classes.snackbarTextStyle}>{message}</MessageText>}
        action={
          isButtoned && (
            <div className={classes.snackbarActionStyle}>
              {actions.map(
                action => action && <StripAction key={action.id} {...action} mainColor={options.mainButtonColor} />,
              )}
            </div>
          )
        }
      />
    </Snackbar>
  )
}

function StripAction({ mainColor, ...action }: SnackbarAction & { mainColor: string | undefined }) {
  const { type, text, icon, main, variant = 'text', disabled = false, onClick } = action
  const { classes } = useSnackbarStyles()
  // An icon has no words to be seen, so its text becomes the label.
  if (type === 'icon') {
    return (
      <IconButton
        color="inherit"
        className={classes.snackbarIconButtonStyle}
        aria-label={text}
        disabled={disabled}
        onClick={onClick}
      >
        {icon}
      </IconButton>
    )
  }
  if (type !== 'normal') return null
  // The action's own colour first, then the configured one for a main button. Otherwise the button
  // inherits the colour of the strip's text. An action's `style` replaces all of this. A disabled
  // button gets no inline colour, since that would cover the look that tells it is disabled.
  const color = action.color ?? (main ? mainColor : undefined)
  return (
    <Button
      size="small"
      color="inherit"
      variant={variant}
      className={classes.snackbarButtonStyle}
      style={action.style ?? (color && !disabled ? { color } : {})}
      disabled={disabled}
      onClick={onClick}
    >
      {text}
    </Button>
  )
}

/** The configured colours, or else the theme's. */
function useColours(type: NonNullable<TestSnackbarProps['type']>, options: SnackbarOptions): CSSProperties {
  const { error, success, warning, grey, common } = useTheme().palette
  // A normal message has no palette of its own in the theme, so one is put together from dark grey
  // and white.
  const [palette, background, text] = {
    normal: [{ main: grey[900], contrastText: common.white }, options.mainBackgroundColor, options.mainTextColor],
    fail: [error, options.failBackgroundColor, options.failTextColor],
    pass: [success, options.passBackgroundColor, options.passTextColor],
    warning: [warning, options.warningBackgroundColor, options.warningTextColor],
  }[type] as [{ main: string; contrastText: string }, string | undefined, string | undefined]
  // Each falls back by itself: a failure with only `failBackgroundColor` configured has that
  // behind the `contrastText` of the theme's error colour. Whoever configures one should see that
  // both can be read together.
  return { background: background ?? palette.main, color: text ?? palette.contrastText }
}
