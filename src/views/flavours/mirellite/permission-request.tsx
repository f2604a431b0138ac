import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { PermissionRequestView, ViewActionButton } from '#contracts'
import { ActionState } from '#shared'
import type { ViewProps } from '../../view-props.ts'
import { Markup } from '../../widgets/markup.tsx'

/** Explains on a page of its own which permissions the phone will ask for, and why. */
export function MirellitePermissionRequest(props: ViewProps<PermissionRequestView>) {
  const { strings, permissions, button, cancelButton, showAppBar, done } = props
  const { classes } = useStyles()
  const buttonProps = ({ id, state }: ViewActionButton) => ({
    disabled: state === ActionState.Disabled,
    onClick: () => done({ result: id }),
  })
  return (
    <div className={classes.container}>
      {showAppBar && (
        <header className={classes.appBar}>
          <Markup component="p" variant="h3" className={classes.appBarTitle} html={strings.app_bar_title} />
        </header>
      )}
      <div className={classes.content}>
        <Markup component="h2" variant="h1" html={strings.title} tabIndex={0} />
        <Markup
          component="h3"
          variant="body1"
          className={classes.description}
          html={strings.description}
          tabIndex={0}
        />
        <ul className={classes.list}>
          {permissions.map(({ title, description }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two permissions may belong to one group, and read alike
            <li key={index} className={classes.permission}>
              <Markup component="h4" variant="h5" html={title} tabIndex={0} />
              <Markup component="p" className={classes.description} html={description} tabIndex={0} />
            </li>
          ))}
        </ul>
      </div>
      <div className={classes.buttons}>
        <Markup component="p" variant="body2" className={classes.description} html={strings.additional_text} />
        {button && (
          <Button variant="contained" {...buttonProps(button)}>
            <Markup html={button.strings.caption} />
          </Button>
        )}
        {cancelButton && (
          <Button {...buttonProps(cancelButton)}>
            <Markup html={cancelButton.strings.caption} />
          </Button>
        )}
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'PermissionRequest' })(({ palette, shape, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    background: palette.background.default,
  },
  appBar: { padding: spacing(2), textAlign: 'center' },
  appBarTitle: { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
  content: {
    flex: 1,
    width: '100%',
    maxWidth: 560,
    margin: '0 auto',
    padding: spacing(1, 2, 4),
    overflowY: 'auto',
    maskImage: `linear-gradient(#000 calc(100% - ${spacing(4)}), transparent)`,
  },
  description: { marginTop: spacing(0.5), color: palette.text.secondary, fontWeight: 400 },
  list: {
    margin: spacing(3, 0, 0),
    padding: spacing(1, 2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    listStyle: 'none',
  },
  permission: {
    position: 'relative',
    padding: spacing(1.5, 0, 1.5, 2.5),
    '&::before': {
      content: "''",
      position: 'absolute',
      top: 21,
      left: 2,
      width: 5,
      height: 5,
      borderRadius: '50%',
      background: 'currentColor',
    },
  },
  buttons: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(1),
    width: '100%',
    maxWidth: 560,
    margin: '0 auto',
    padding: spacing(2, 2, 3),
  },
}))
