import { makeStyles } from 'tss-react/mui'
import type { PopUpView } from '#contracts/prompts'
import { cardOptions } from '../cards/card-options.ts'
import type { ViewProps } from '../display/view-props.ts'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { PopUpForm } from './pop-up-form.tsx'
import { useMarkedActions } from './use-marked-actions.ts'
import { waysToClose } from './ways-to-close.ts'

/** A card over the page. Once an action is chosen, the flow takes it away. */
export function PopUp(props: ViewProps<PopUpView>) {
  return props.elements ? <PopUpForm {...props} elements={props.elements} /> : <PopUpCard {...props} />
}

function PopUpCard(props: ViewProps<PopUpView>) {
  const { id, cardHeader, cardMedia, cardContent, cardActions, event } = props
  const { classes } = useStyles()
  const select = (actionId: string) => event('actionSelected', { cardId: id, actionId, logData: {} })
  useMarkedActions(select)
  return (
    <ViewDialog
      disableEnforceFocus
      {...waysToClose(props)}
      title={cardHeader?.title}
      classes={{ paper: classes.paper, title: classes.title }}
      actions={
        <OptionList isColumn options={cardOptions(cardActions)} onChoose={select} classes={{ list: classes.actions }} />
      }
    >
      <Icon icon={cardMedia?.image} classesIcon={classes.image} />
      <Markup component="div" className={classes.content} html={cardContent} tabIndex={0} />
    </ViewDialog>
  )
}

const useStyles = makeStyles({ name: 'PopUp' })(({ palette, spacing }) => ({
  paper: { width: 360, minWidth: 300 },
  title: {},
  image: {
    alignSelf: 'center',
    maxWidth: '100%',
    maxHeight: 160,
    marginTop: spacing(2),
    fontSize: 64,
    color: palette.primary.main,
  },
  content: {
    marginTop: spacing(2),
    color: palette.text.secondary,
    '& ul, & ol': { textAlign: 'start' },
  },
  actions: {},
}))
