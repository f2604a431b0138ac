import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { RemoteNotice } from '#contracts/stores'
import { Icon } from '../../widgets/icons/icon.tsx'

interface NoticeProps extends RemoteNotice {
  id: string
  hide?: boolean | undefined
  buttonAction(): void
}

/** Offers to reach the phone from afar. */
export function RemoteConnectionNotification({ id, hide, title, titleIcon, button, buttonAction }: NoticeProps) {
  const { classes } = useStyles()
  if (hide) return null
  return (
    <section id={id} className={classes.container}>
      <Icon icon={titleIcon} />
      <Typography className={classes.title}>{title}</Typography>
      <Button variant="outlined" onClick={buttonAction}>
        {button}
      </Button>
    </section>
  )
}

const useStyles = makeStyles({ name: 'RemoteConnectionNotification' })(({ palette, shape, spacing }) => ({
  container: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    marginTop: spacing(3),
    padding: spacing(2, 3),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  title: { flex: 1 },
}))
