import type { ButtonProps } from '@mui/material'
import type { ComponentType } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PromptInput } from '#contracts/prompts'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'

interface PromptInfoProps extends Pick<PromptInput, 'title' | 'description' | 'icon' | 'options'> {
  showCloseButton?: boolean
  /** Another look's buttons. */
  Button?: ComponentType<ButtonProps> | undefined
  done(): void
  onClose(): void
}

/** A sheet inside another view that tells something before the customer goes on. Every option means the same. */
export function PromptInfo(props: PromptInfoProps) {
  const { title, description, icon, options, showCloseButton, Button = CustomButton, done, onClose } = props
  const { classes } = useStyles()
  return (
    <ViewDialog
      isSheet
      title={title}
      description={description}
      closeIcon={icon}
      onCloseButton={icon && showCloseButton ? onClose : undefined}
      classes={{
        container: classes.popWrapper,
        paper: classes.pop,
        topBar: classes.closeBtn,
        title: classes.title,
        description: classes.description,
      }}
      actions={
        <OptionList
          isColumn
          options={options}
          Button={Button}
          onChoose={() => done()}
          classes={{ button: classes.btn }}
        />
      }
    />
  )
}

const useStyles = makeStyles({ name: 'PromptInfo' })({
  pop: {},
  popWrapper: {},
  closeBtn: { '& img': { width: 42, height: 40 } },
  title: {},
  /** Pairs of a label and a value stand in line. */
  description: {
    alignSelf: 'center',
    '&:has(span)': { textAlign: 'start' },
    '& span': { display: 'inline-block', minWidth: 74, marginInlineEnd: 10, fontWeight: 700 },
  },
  btn: {},
})
