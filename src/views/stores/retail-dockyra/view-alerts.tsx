import { Alert, AlertTitle, Button, IconButton } from '@mui/material'
import type { ViewAlert } from '#contracts/stores'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'

/** What there is to know beyond the focused tab, until the flow takes it away. */
export function ViewAlerts() {
  const { classes } = useRetailDockyraStyles()
  const { viewAlerts = [] } = useStore().props
  if (viewAlerts.length === 0) return null
  return (
    <div className={classes.viewAlertContainer}>
      {viewAlerts.map(alert => (
        <Alert
          key={alert.id}
          id={alert.id}
          severity={alert.severity}
          {...(alert.color && { color: alert.color })}
          variant={alert.variant ?? 'standard'}
          icon={alert.icon ? <Icon icon={alert.icon} /> : false}
          className={classes.viewAlert}
          action={<Actions alert={alert} />}
        >
          {alert.title && (
            <AlertTitle>
              <Markup component="span" variant="inherit" html={alert.title} />
            </AlertTitle>
          )}
          <Markup component="span" variant="body2" html={alert.description} />
        </Alert>
      ))}
    </div>
  )
}

function Actions({ alert }: { alert: ViewAlert }) {
  const { props, selectTab } = useStore()
  return [alert.action ?? []].flat().map(({ id, icon, caption }) => {
    const choose = () => {
      props.event('dismissViewAlert', alert)
      if (id === 'tabSelector') selectTab(alert.sourceTabId)
    }
    if (icon) {
      return (
        <IconButton key={id} size="small" color="inherit" aria-label="close" onClick={choose}>
          <Icon icon={icon} />
        </IconButton>
      )
    }
    return (
      caption && (
        <Button key={id} size="small" color="inherit" onClick={choose}>
          {caption}
        </Button>
      )
    )
  })
}
