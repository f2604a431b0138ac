import type { ButtonProps } from '@mui/material'
import type { ComponentType } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptErrorView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'

type PromptErrorProps = ViewProps<PromptErrorView> & {
  /** Another look's buttons. */
  Button?: ComponentType<ButtonProps>
  /** Another look's class names, by rule name. */
  classes?: { icon?: string }
}

/** Tells of an error and asks how to go on. The flow takes it away. Back closes it without any of its ways on. */
export function PromptError(props: PromptErrorProps) {
  const { title, description, icon, options = [], errorCaption, errorCode, disablePortal = false, done } = props
  const { Button = CustomButton, classes: given } = props
  const { classes } = useStyles(undefined, { props: { classes: given } })
  useClosedByBack(() => done({ optionSelected: '' }))
  return (
    <ViewDialog
      isSheet
      disablePortal={disablePortal}
      title={title}
      description={description}
      icon={<Icon icon={icon} classesIcon={classes.icon} />}
      classes={{ paper: classes.sheet }}
      actions={
        <>
          <OptionList options={options} Button={Button} onChoose={optionSelected => done({ optionSelected })} />
          {errorCode !== undefined && (
            <Markup
              component="p"
              variant="caption"
              className={classes.errorCode}
              html={[errorCaption, errorCode].filter(part => part !== undefined).join(': ')}
            />
          )}
        </>
      }
    />
  )
}

const useStyles = makeStyles()(({ palette, spacing }) => ({
  /** Its content stands in a narrow column. */
  sheet: { paddingInline: 'max(24px, 50% - 150px)' },
  icon: { width: 42, height: 40, fontSize: 42, color: palette.error.main },
  errorCode: { marginTop: spacing(2), color: palette.text.secondary, textAlign: 'start' },
}))
