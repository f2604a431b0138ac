import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { StepAction } from '#contracts/stores'
import { ActionState } from '#shared'
import { Markup } from '../../widgets/text/markup.tsx'

interface StepActionButtonsProps<Action extends StepAction> {
  actions: readonly Action[] | undefined
  onPress(action: Action): void
  /** Which can't be pressed now. Without it, those that the flow has disabled. */
  isOff?(action: Action): boolean
}

/** The ways on from a step. */
export function StepActionButtons<Action extends StepAction>({
  actions = [],
  onPress,
  isOff = ({ state }) => state === ActionState.Disabled,
}: StepActionButtonsProps<Action>) {
  const { classes } = useStyles()
  return (
    <div className={classes.root}>
      {actions.map(action => (
        <Button key={action.id} variant={action.variant} disabled={isOff(action)} onClick={() => onPress(action)}>
          <Markup html={action.caption} />
        </Button>
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'StepActionButtons' })(({ spacing }) => ({
  root: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    gap: spacing(1, 2),
    '& button': { flex: '0 1 auto', width: 'auto' },
  },
}))
