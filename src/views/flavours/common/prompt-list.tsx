import { makeStyles } from 'tss-react/mui'
import type { PromptListView } from '#contracts/prompts'
import type { ViewProps } from '../../display/view-props.ts'
import { OptionList } from '../../widgets/buttons/option-list.tsx'
import { useClosing } from '../../widgets/dialogs/use-closing.ts'
import { ViewDialog } from '../../widgets/dialogs/view-dialog.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'

/** Lets the customer pick one of several answers, or none. */
export function MirellitePromptList(props: ViewProps<PromptListView>) {
  return <AnswerList {...props} canPass />
}

/** The same for a question that wants an answer. */
export function OrvalitePromptList(props: ViewProps<PromptListView>) {
  return <AnswerList {...props} />
}

function AnswerList({ title, icon, options, canPass, done }: ViewProps<PromptListView> & { canPass?: boolean }) {
  const { classes } = useStyles()
  const { open, closeThen } = useClosing()
  return (
    <ViewDialog
      open={open}
      onClose={canPass ? () => closeThen(() => done(undefined)) : undefined}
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
