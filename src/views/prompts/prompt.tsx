import { Button } from '@mui/material'
import { type ReactNode, useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptOption, PromptView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { optionLook } from '../widgets/buttons/option-look.ts'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { PromptIcon } from './prompt-icon.tsx'
import { LoadingBar, loadingBarRules, usePromptTimeout } from './prompt-timeout.tsx'

/** A question over the page, with a button for each answer. Nothing else closes it. */
export function Prompt(props: ViewProps<PromptView>) {
  const { title, description, icon, options, showCloseButton, keepOnOptionSelected, done, event } = props
  const { enter = 225, exit = 225 } = props.transitionDurationMs ?? {}
  const { classes, cx } = useStyles()
  const [open, setOpen] = useState(true)
  const [timeout] = useState(props.timeout?.duration ? props.timeout : undefined)
  const bar = usePromptTimeout(timeout, optionSelected => done({ optionSelected }))

  const choose = (optionSelected: string) => {
    setOpen(false)
    if (keepOnOptionSelected) event('optionSelected', optionSelected)
    else done({ optionSelected })
  }
  const close = () => {
    setOpen(false)
    done({ optionSelected: '' })
  }
  return (
    <ViewDialog
      open={open}
      disablePortal
      maxWidth={props.maxWidth ?? 'xs'}
      transitionDuration={{ enter, exit }}
      aria-live="polite"
      title={title}
      description={description}
      icon={<PromptIcon icon={icon} classes={classes} />}
      onCloseButton={showCloseButton ? close : undefined}
      classes={{
        root: classes.promptRootElement,
        paper: cx(classes.customDialog, classes.container),
        topBar: classes.topBar,
        heading: classes.titleContainer,
        title: classes.title,
        description: classes.description,
      }}
    >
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
    </ViewDialog>
  )
}

interface OptionButtonProps extends PromptOption {
  className: string
  onChoose(id: string): void
  children: ReactNode
}

/** Some options can be chosen only after a while, so that the customer reads before they press. */
function OptionButton({ id, caption, enabledDelay = 0, className, onChoose, children, ...look }: OptionButtonProps) {
  const [isEnabled, setEnabled] = useState(enabledDelay === 0)
  useEffect(() => {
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

const useStyles = makeStyles({ name: 'Prompt' })(({ palette, spacing }) => ({
  promptRootElement: {},
  customDialog: {},
  container: {},
  topBar: {},
  titleContainer: {},
  icon: { width: 50, height: 50, fontSize: 50, color: palette.primary.main },
  iconLottie: { height: 75 },
  title: {},
  description: {},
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
