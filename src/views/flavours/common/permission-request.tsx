import { makeStyles } from 'tss-react/mui'
import type { PermissionRequestView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { PermissionPage } from '../../widgets/layout/permission-page.tsx'

/** Explains the permissions that the phone is about to ask for, point by point. */
export function MirellitePermissionRequest({ permissions, ...view }: ViewProps<PermissionRequestView>) {
  const { classes } = useStyles()
  const points = permissions.map(({ title, description }) => ({ title, description }))
  return <PermissionPage {...view} permissions={points} classes={classes} />
}

const useStyles = makeStyles({ name: 'PermissionRequest' })({ container: {}, title: {}, subtitle: {}, list: {} })
