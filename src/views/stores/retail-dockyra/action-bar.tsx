import { ButtonBase } from '@mui/material'
import { ServiceIcon } from './service-icons.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/** Small tools of the focused tab, side by side below its journeys. */
export function ActionBar() {
  const { classes, cx } = useRetailDockyraStyles()
  const { tab, isRunning, clickJourney, wayBackTo } = useStore()
  const actions = tab.dockyra.features.filter(({ type }) => type === 'action')
  if (actions.length === 0) return null
  return (
    <div className={classes.actions} inert={isRunning}>
      {actions.map(action => (
        <ButtonBase
          key={action.id}
          ref={wayBackTo(action.id)}
          className={cx(classes.actionContainer, action.disabled && classes.disabled)}
          disabled={action.disabled ?? false}
          onClick={() => clickJourney(action)}
        >
          <ServiceIcon icon={action.icon} className={classes.actionIconSvg} fallback={classes.actionIcon} />
          {action.title}
        </ButtonBase>
      ))}
    </div>
  )
}
