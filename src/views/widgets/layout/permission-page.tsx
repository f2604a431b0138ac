import { makeStyles } from 'tss-react/mui'
import type { PermissionRequestView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { ActionButton } from '../buttons/action-button.tsx'
import { Icon } from '../icons/icon.tsx'
import { Markup } from '../text/markup.tsx'
import { Page } from './page.tsx'

interface PermissionPageProps extends ViewProps<PermissionRequestView> {
  /** The view's own class names, by place. */
  classes?: { container?: string; title?: string; subtitle?: string; list?: string }
}

/** Explains which permissions the phone is about to ask for, and why. Those without an icon get a point. */
export function PermissionPage(props: PermissionPageProps) {
  const { strings, permissions, button, cancelButton, showAppBar, done } = props
  const { classes, cx } = useStyles(undefined, { props: { classes: props.classes } })
  const answer = (result: string) => done({ result })
  return (
    <Page
      title={strings.title}
      classes={{ root: classes.container, content: classes.list, title: classes.title }}
      header={
        showAppBar && (
          <header className={classes.appBar}>
            <Markup component="p" variant="h3" html={strings.app_bar_title} />
          </header>
        )
      }
      actions={
        <>
          <Markup component="p" variant="body2" className={classes.subtitle} html={strings.additional_text} />
          <ActionButton button={button} variant="contained" onPress={answer} />
          <ActionButton button={cancelButton} onPress={answer} />
        </>
      }
    >
      <Markup component="p" variant="body1" className={classes.subtitle} html={strings.description} tabIndex={0} />
      <ul className={classes.permissions}>
        {permissions.map(({ icon, title, description }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two permissions may belong to one group, and read alike
          <li key={index} className={cx(classes.permission, !icon && classes.point)}>
            <Icon icon={icon} classesIcon={classes.icon} />
            <div>
              <Markup component="h3" variant="h5" html={title} tabIndex={0} />
              <Markup component="p" className={classes.subtitle} html={description} tabIndex={0} />
            </div>
          </li>
        ))}
      </ul>
    </Page>
  )
}

const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  container: {},
  appBar: { padding: spacing(2), textAlign: 'center' },
  title: {},
  subtitle: { marginTop: spacing(0.5), color: palette.text.secondary },
  list: {},
  permissions: {
    margin: spacing(3, 0, 0),
    padding: spacing(1, 2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    listStyle: 'none',
  },
  permission: { display: 'flex', gap: spacing(2), padding: spacing(1.5, 0) },
  icon: { width: 24, color: palette.primary.main },
  point: {
    '&::before': {
      content: "''",
      flexShrink: 0,
      width: 5,
      height: 5,
      marginTop: 'calc(0.7rem - 2.5px)',
      borderRadius: '50%',
      background: 'currentColor',
    },
  },
}))
