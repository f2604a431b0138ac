/*
 * Lists each permission with its reason on one page, and ends the view with the id of the button
 * pressed. Both buttons go through the same helper, which hands done a result with that id, so the
 * view itself doesn't tell consent from refusal. With neither button given, the page gets no
 * actions.
 */
import { Button, type ButtonProps } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PermissionsButton, PermissionsView } from '#contracts/transfer'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** A list of permissions, and why they are needed. */
export function Permissions({ strings, permissions, button, cancelButton, done }: ViewProps<PermissionsView>) {
  const { classes } = useStyles()
  // Gives undefined for a button that the flow left out, which React draws as nothing, so either
  // of the two can stand alone.
  const way = (given: PermissionsButton | undefined, variant: ButtonProps['variant']) =>
    given && (
      <Button fullWidth variant={variant} onClick={() => done({ result: given.id })}>
        <Markup html={given.strings?.caption} />
      </Button>
    )
  return (
    <Page
      title={strings.title}
      subtitle={strings.description}
      classes={{ root: classes.container }}
      actions={
        (button || cancelButton) && (
          <>
            {way(button, 'contained')}
            {way(cancelButton, 'text')}
          </>
        )
      }
    >
      {permissions.map(({ title, description }) => (
        <p key={title} className={classes.permission}>
          <Markup component="strong" html={title} /> <Markup html={description} />
        </p>
      ))}
    </Page>
  )
}

/**
 * The empty container rule still yields a class name, which a theme can style under the name
 * 'Permissions'.
 */
const useStyles = makeStyles({ name: 'Permissions' })(({ spacing }) => ({
  container: {},
  permission: { margin: spacing(2, 0, 0) },
}))
