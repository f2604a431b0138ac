/*
 * Asks a question in a dialog and reports one answer, which can come from an option button, the
 * close button or a timeout. `done` carries the answer, except that an option goes out as an event
 * when `keepOnOptionSelected` is set. Whether the dialog is open and which timeout applies are
 * kept in state, so new input does not disturb them. Each option button looks after its own delay.
 */
import { Button, Dialog, IconButton } from '@mui/material'
import { type ReactNode, useEffect, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptOption, PromptView } from '#contracts'
import type { ViewProps } from '../../view-props.ts'
import { Markup } from '../../widgets/markup.tsx'
import { MaterialIcon } from '../../widgets/material-icon.tsx'
import { optionLook } from './option-look.ts'
import { PromptIcon } from './prompt-icon.tsx'
import { LoadingBar, loadingBarRules, usePromptTimeout } from './prompt-timeout.tsx'

/** A question over the page, with a button for each answer. Nothing else closes it. */
export function Prompt(props: ViewProps<PromptView>) {
  const { title = '', description, icon, options, showCloseButton, keepOnOptionSelected, done, event } = props
  // Each duration falls back by itself: `{ enter: 0 }` gives 0 and 225, since only a missing value
  // takes the default.
  const { enter = 225, exit = 225 } = props.transitionDurationMs ?? {}
  const { classes } = useStyles()
  const id = useId()
  const [open, setOpen] = useState(false)
  // Opens the dialog once, on mount. After an answer has closed it, a new render does not open it
  // again; that takes a fresh mount.
  useEffect(() => setOpen(true), [])

  // State without a setter holds the value of the first render, so a timeout object that changes
  // later is ignored. A missing duration or one of 0 gives undefined, which means no timeout.
  const [timeout] = useState(props.timeout?.duration ? props.timeout : undefined)
  // The loading bar is drawn only inside the option whose id equals `timeout.optionId`, so the
  // customer sees which button the time belongs to.
  const bar = usePromptTimeout(timeout, optionSelected => done({ optionSelected }))

  // The dialog closes on either path. The difference is what the flow hears: an event leaves the
  // view in its hands, while `done` ends it.
  const choose = (optionSelected: string) => {
    setOpen(false)
    if (keepOnOptionSelected) event('optionSelected', optionSelected)
    else done({ optionSelected })
  }
  // Closing without a choice ends the view through `done`, whatever `keepOnOptionSelected` says.
  const close = () => {
    setOpen(false)
    done({ optionSelected: '' })
  }
  return (
    <Dialog
      open={open}
      disablePortal
      maxWidth={props.maxWidth ?? 'xs'}
      transitionDuration={{ enter, exit }}
      classes={{ root: classes.promptRootElement, paper: classes.customDialog }}
      aria-live="polite"
      aria-labelledby={`${id}-title`}
      aria-describedby={description ? `${id}-description` : undefined}
    >
      <div className={classes.container}>
        <div className={classes.topBar}>
          {showCloseButton && (
            <IconButton aria-label="Close" onClick={close}>
              <MaterialIcon icon="close" />
            </IconButton>
          )}
        </div>
        <div className={classes.titleContainer}>
          <PromptIcon icon={icon} classes={classes} />
          <Markup id={`${id}-title`} component="h2" variant="h3" className={classes.title} html={title} tabIndex={0} />
        </div>
        <Markup
          id={`${id}-description`}
          component="div"
          className={classes.description}
          html={description}
          tabIndex={0}
        />
        {options.length > 0 && (
          <div className={classes.actions}>
            {options.map(option => (
              <OptionButton key={option.id} {...option} className={classes.button} onChoose={choose}>
                {bar && timeout?.optionId === option.id && (
                  <LoadingBar bar={bar} duration={timeout.duration} classes={classes} />
                )}
              </OptionButton>
            ))}
          </div>
        )}
      </div>
    </Dialog>
  )
}

interface OptionButtonProps extends PromptOption {
  className: string
  onChoose(id: string): void
  children: ReactNode
}

/** Some options can be chosen only after a while, so that the customer reads before they press. */
function OptionButton({ id, caption, enabledDelay = 0, className, onChoose, children, ...look }: OptionButtonProps) {
  // An option without a delay can be pressed from the first render. With a delay of 3000 it starts
  // disabled and the timer frees it three seconds after mounting.
  const [isEnabled, setEnabled] = useState(enabledDelay === 0)
  useEffect(() => {
    // The cleanup stops the timer when the dialog goes away early or the delay changes. A changed
    // delay starts a new timer but does not disable a button that is already free.
    const timer = setTimeout(() => setEnabled(true), enabledDelay)
    return () => clearTimeout(timer)
  }, [enabledDelay])
  return (
    <Button {...optionLook(look)} className={className} disabled={!isEnabled} onClick={() => onChoose(id)}>
      <Markup html={caption} />
      {children}
    </Button>
  )
}

/**
 * The order counts at the end: `loadingBar` must follow the spread of `loadingBarRules`, or the
 * shared rule would replace the one with the background. `button` is positioned and hides its
 * overflow, so that a bar inside it is cut to the button's edges.
 */
const useStyles = makeStyles({ name: 'Prompt' })(({ palette, spacing }) => ({
  promptRootElement: {},
  customDialog: { width: '100%', margin: spacing(2) },
  container: { padding: spacing(0, 3, 3), textAlign: 'center' },
  topBar: { display: 'flex', justifyContent: 'flex-end', minHeight: 30, marginInlineEnd: spacing(-2) },
  titleContainer: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: spacing(1.5) },
  icon: { width: 50, height: 50, fontSize: 50 },
  iconLottie: { height: 75 },
  title: {},
  description: {
    marginTop: spacing(1),
    color: palette.text.secondary,
    '& ul, & ol': { textAlign: 'start' },
  },
  actions: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'center',
    gap: spacing(2),
    marginTop: spacing(3),
  },
  button: { position: 'relative', flex: '1 1 auto', overflow: 'hidden' },
  ...loadingBarRules,
  loadingBar: { ...loadingBarRules.loadingBar, background: palette.primary.light },
}))
