/*
 * Fills in a check mark for permissions that come without an icon, and leaves the page itself to
 * PermissionPage.
 */
import { makeStyles } from 'tss-react/mui'
import type { PermissionRequestView } from '#contracts/home'
import type { ViewProps } from '../display/view-props.ts'
import { PermissionPage } from '../widgets/layout/permission-page.tsx'

/** Explains the permissions that the phone is about to ask for, each with its icon. */
export function PermissionRequest({ permissions, ...view }: ViewProps<PermissionRequestView>) {
  const { classes } = useStyles()
  // Each permission is copied, so the list in the props stays as it was. Only null or undefined
  // counts as no icon.
  const withIcons = permissions.map(permission => ({
    ...permission,
    icon: permission.icon ?? { icon: 'check_circle' },
  }))
  return <PermissionPage {...view} permissions={withIcons} classes={classes} />
}

const useStyles = makeStyles({ name: 'Permissions' })(({ spacing }) => ({
  container: {},
  title: { marginTop: spacing(1) },
  subtitle: {},
  list: { marginBottom: spacing(1) },
}))
