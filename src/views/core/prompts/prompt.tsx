import { Button, IconButton } from '@mui/material'
import { useEffect, useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptOption, PromptView } from '#contracts'
import type { ViewProps } from '../../view-props.ts'
import { Animation, isAnimation } from '../../widgets/animation.tsx'
import { Icon } from '../../widgets/icon.tsx'
import { Markup } from '../../widgets/markup.tsx'
import { MaterialIcon } from '../../widgets/material-icon.tsx'
import { optionLook } from './option-look.ts'
import { LoadingBar, loadingBarRules, usePromptTimeout } from './prompt-timeout.tsx'
import { StandingDialog } from './standing-dialog.tsx'

/** A question over the page, with a button for each answer. */
export function Prompt(props: ViewProps<PromptView>) {
  const { title = '', description, icon, options, showCloseButton, keepOnOptionSelected, done, event } = props
  const { enter = 225, exit = 225 } = props.transitionDurationMs ?? {}
  const { classes } = useStyles()
  const id = useId()
  const [open, setOpen] = useState(false)
  useEffect(() => setOpen(true), [])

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
    <StandingDialog
      open={open}
      disablePortal
      transitionDuration={{ enter, exit }}
      maxWidth={false}
      classes={{ root: classes.promptRootElement, paper: classes.customDialog }}
      slotProps={{ paper: { style: { maxWidth: props.maxWidth } } }}
      aria-live="polite"
      aria-labelledby={`${id}-title`}
      aria-describedby={description ? `${id}-description` : undefined}
    >
      <div className={classes.container}>
        {showCloseButton && (
          <div className={classes.topBar}>
            <IconButton aria-label="Close" onClick={close}>
              <MaterialIcon icon="close" />
            </IconButton>
          </div>
        )}
        <div className={classes.titleContainer}>
          {isAnimation(icon) ? (
            <Animation source={icon.icon} className={classes.iconLottie} />
          ) : (
            <Icon icon={icon} classesIcon={classes.icon} materialProps={{ color: 'primary', fontSize: 'inherit' }} />
          )}
          <Markup
            id={`${id}-title`}
            component="h2"
            variant="h3"
            className={classes.title}
            html={title}
            tabIndex={0}
            role="text"
          />
        </div>
        <Markup
          id={`${id}-description`}
          component="div"
          className={classes.description}
          html={description}
          tabIndex={0}
          role="text"
        />
        {options.length > 0 && (
          <div className={classes.actions}>
            {options.map(option => (
              <OptionButton key={option.id} option={option} className={classes.button} onChoose={choose}>
                {bar && timeout?.optionId === option.id && (
                  <LoadingBar bar={bar} duration={timeout.duration} classes={classes} />
                )}
              </OptionButton>
            ))}
          </div>
        )}
      </div>
    </StandingDialog>
  )
}
