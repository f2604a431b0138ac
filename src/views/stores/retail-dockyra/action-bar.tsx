import { ButtonBase } from '@mui/material'
import { ServiceIcon } from './service-icons.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/** Small tools of the focused tab, side by side below its journeys. */
export function ActionBar() {
  const { classes, cx } = useRetailDockyraStyles()
  const { tab, props, isRunning } = useStore()
  const actions = tab.dockyra.features.filter(({ type }) => type === 'action')
  if (actions.length === 0) return null
  return (
    <div className={classes.actions} inert={isRunning}>
      {actions.map(({ id, title, icon, disabled = false }) => (
        <ButtonBase
          key={id}
          className={cx(classes.actionContainer, disabled && classes.disabled)}
          disabled={disabled}
          onClick={() => props.event('launchFeature', { tabId: tab.id, featureId: id })}
        >
          <ServiceIcon icon={icon} className={classes.actionIconSvg} fallback={classes.actionIcon} />
          {title}
        </ButtonBase>
      ))}
    </div>
  )
}
