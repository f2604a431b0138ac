/*
 * Draws a full-screen list of permissions under a title, with up to two buttons at the foot. Both
 * buttons get their props from one helper, and a press on either ends the view through `done` with
 * that button's id as the result, so the receiver tells the answers apart by id alone. The view
 * keeps no state of its own, and what it shows follows from its input.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PermissionRequestView, ViewActionButton } from '#contracts'
import { ActionState } from '#shared'
import type { ViewProps } from '../view-props.ts'
import { Icon } from '../widgets/icon.tsx'
import { Markup } from '../widgets/markup.tsx'

/** Explains which permissions the phone is about to ask for, and why. */
export function PermissionRequest(props: ViewProps<PermissionRequestView>) {
  const { strings, permissions, button, cancelButton, showAppBar, done } = props
  const { classes } = useStyles()
  // Only `Disabled` blocks a press; a button that comes without a state can be pressed. For
  // example `{ id: 'later' }` gives `disabled: false`, and a press calls `done({ result: 'later'
  // })`.
  const pressing = ({ id, state }: ViewActionButton) => ({
    disabled: state === ActionState.Disabled,
    onClick: () => done({ result: id }),
  })
  return (
    <div className={classes.container}>
      {showAppBar && (
        <header className={classes.appBar}>
          <Markup component="p" variant="h3" html={strings.app_bar_title} />
        </header>
      )}
      <div className={classes.list}>
        <Markup component="h1" variant="h1" className={classes.title} html={strings.title} tabIndex={0} />
        <Markup component="p" className={classes.subtitle} html={strings.description} />
        <ul className={classes.permissions}>
          {permissions.map(({ icon, title, description }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two permissions may belong to one group, and read alike
            <li key={index} className={classes.permission}>
              <Icon icon={icon ?? { icon: 'check_circle' }} materialProps={{ color: 'primary' }} />
              <div>
                <Markup component="h2" variant="h5" html={title} />
                <Markup component="p" className={classes.subtitle} html={description} />
              </div>
            </li>
          ))}
        </ul>
      </div>
      <div className={classes.buttons}>
        <Markup component="p" variant="body2" className={classes.subtitle} html={strings.additional_text} />
        {button && (
          <Button variant="contained" {...pressing(button)}>
            <Markup html={button.strings.caption} />
          </Button>
        )}
        {cancelButton && (
          <Button {...pressing(cancelButton)}>
            <Markup html={cancelButton.strings.caption} />
          </Button>
        )}
      </div>
    </div>
  )
}

/**
 * The container fills its positioned ancestor and clips what sticks out. Inside it `list` takes
 * the free height and scrolls by itself, so a long row of permissions never pushes `buttons` off
 * the screen. Without `overflowY` on `list` it could not shrink below its content, and the foot
 * would be cut off.
 */
const useStyles = makeStyles({ name: 'Permissions' })(({ palette, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    overflow: 'hidden',
    background: palette.background.default,
  },
  appBar: { padding: spacing(2), borderBottom: `1px solid ${palette.divider}`, background: palette.background.paper },
  title: { marginTop: 40 },
  subtitle: { marginTop: spacing(0.5), color: palette.text.secondary },
  list: {
    flex: 1,
    width: '100%',
    maxWidth: 700,
    margin: '0 auto 8px',
    padding: '0 20px',
    overflowY: 'auto',
  },
  permissions: { margin: '32px 0 0', padding: 0, listStyle: 'none' },
  permission: { display: 'flex', gap: spacing(2), marginBottom: spacing(2.5) },
  buttons: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(1),
    width: '100%',
    maxWidth: 440,
    margin: '0 auto',
    padding: '8px 20px 24px',
    textAlign: 'center',
  },
}))
