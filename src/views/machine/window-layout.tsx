import { makeStyles } from 'tss-react/mui'
import type { WindowLayoutView } from '#contracts/machine'
import type { ViewProps } from '../display/view-props.ts'
import { CloseButton } from '../widgets/buttons/close-button.tsx'
import { Markup } from '../widgets/text/markup.tsx'

/** A window around other views. */
export function WindowLayout({ title, children, done }: ViewProps<WindowLayoutView>) {
  const { classes } = useStyles()
  return (
    <div className={classes.container}>
      <header className={classes.bar}>
        <Markup component="h1" variant="h4" className={classes.title} html={title} />
        <CloseButton className={classes.close} onClick={() => done()} />
      </header>
      <div className={classes.content}>{children}</div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'WindowLayout' })(({ palette, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    background: palette.background.default,
  },
  bar: {
    display: 'flex',
    alignItems: 'center',
    padding: spacing(0.5, 1, 0.5, 2),
    background: palette.primary.main,
    color: palette.primary.contrastText,
  },
  close: { color: 'inherit' },
  content: { position: 'relative', flex: 1, overflow: 'auto' },
  title: { flex: 1 },
}))
