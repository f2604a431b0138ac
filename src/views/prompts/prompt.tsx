import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { useClosing } from '../widgets/dialogs/use-closing.ts'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { PromptIcon } from './prompt-icon.tsx'
import { loadingBarRules, usePromptTimeout } from './prompt-timeout.tsx'

interface PromptProps extends ViewProps<PromptView> {
  /** Another look's class names, by rule name. */
  classes?: { titleContainer?: string; icon?: string; description?: string; actions?: string }
}

/** A question over the page, with a button for each answer. Nothing else closes it. */
export function Prompt(props: PromptProps) {
  const { title, description, icon, options, showCloseButton, keepOnOptionSelected, done, event } = props
  const { enter = 225, exit = 225 } = props.transitionDurationMs ?? {}
  const { classes, cx } = useStyles(undefined, { props: { classes: props.classes } })
  const { open, closeThen } = useClosing()
  const [timeout] = useState(props.timeout?.duration ? props.timeout : undefined)
  const bar = usePromptTimeout(timeout, optionSelected => done({ optionSelected }), classes)

  const choose = (optionSelected: string) =>
    closeThen(() => (keepOnOptionSelected ? event('optionSelected', optionSelected) : done({ optionSelected })))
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
      onCloseButton={showCloseButton ? () => closeThen(() => done({ optionSelected: '' })) : undefined}
      classes={{
        root: classes.promptRootElement,
        paper: cx(classes.customDialog, classes.container),
        topBar: classes.topBar,
        heading: classes.titleContainer,
        title: classes.title,
        description: classes.description,
      }}
      actions={
        <OptionList
          options={options}
          onChoose={choose}
          classes={{ list: classes.actions, button: classes.button }}
          inButton={bar}
        />
      }
    />
  )
}

const useStyles = makeStyles({ name: 'Prompt' })(({ palette }) => ({
  promptRootElement: {},
  customDialog: {},
  container: {},
  topBar: {},
  titleContainer: {},
  icon: { width: 50, height: 50, fontSize: 50, color: palette.primary.main },
  iconLottie: { height: 75 },
  title: {},
  description: {},
  actions: {},
  button: {},
  ...loadingBarRules,
  loadingBar: { ...loadingBarRules.loadingBar, background: palette.primary.light },
}))
