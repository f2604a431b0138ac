import { makeStyles } from 'tss-react/mui'
import type { PromptListView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { useClosing } from '../widgets/dialogs/use-closing.ts'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { Icon } from '../widgets/icons/icon.tsx'

interface PromptListProps extends ViewProps<PromptListView> {
  /** Nothing but an answer closes it. */
  wantsAnswer?: boolean
}

/** Lets the customer pick one of several answers, or none. */
export function PromptList({ title, icon, options, wantsAnswer, done }: PromptListProps) {
  const { classes } = useStyles()
  const { open, closeThen } = useClosing()
  return (
    <ViewDialog
      open={open}
      onClose={wantsAnswer ? undefined : () => closeThen(() => done(undefined))}
      title={title}
      icon={<Icon icon={icon} materialProps={{ fontSize: 'large' }} />}
      classes={{ heading: classes.title }}
    >
      <OptionList
        isColumn
        options={options.map(option => ({ level: 'secondary', ...option }))}
        onChoose={optionSelected => closeThen(() => done({ optionSelected }))}
        classes={{ list: classes.options }}
      />
    </ViewDialog>
  )
}

const useStyles = makeStyles({ name: 'PromptList' })(({ spacing }) => ({
  title: {},
  options: { marginTop: spacing(3) },
}))
