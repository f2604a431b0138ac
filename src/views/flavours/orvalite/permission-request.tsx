import { Dialog } from '@mui/material'
import { useId } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PermissionRequestView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { useClosing } from '../../widgets/dialogs/use-closing.ts'
import { MirellitePermissionRequest } from '../common/permission-request.tsx'

/** Explains the permissions on a sheet over the page. To put that away is to say no. */
export function OrvalitePermissionRequest({ done, ...props }: ViewProps<PermissionRequestView>) {
  const { classes } = useStyles()
  const { open, closeThen } = useClosing()
  const id = useId()
  return (
    <Dialog
      fullScreen
      open={open}
      onClose={() => closeThen(() => done({ result: 'cancel' }))}
      classes={{ root: classes.root, paper: classes.paper }}
      aria-labelledby={id}
    >
      <div id={id}>
        <MirellitePermissionRequest {...props} showAppBar={false} done={answer => closeThen(() => done(answer))} />
      </div>
    </Dialog>
  )
}

const useStyles = makeStyles()(({ shape }) => ({
  /** Pages hide what they cover, but not a question. */
  root: { visibility: 'visible' },
  paper: {
    position: 'relative',
    width: 'calc(100% - 40px)',
    height: 'calc(100% - 40px)',
    margin: 20,
    borderRadius: shape.borderRadius,
  },
}))
