import { Button, LinearProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TroubleshootConnectivityView } from '#contracts'
import type { ViewProps } from '../view-props.ts'
import { Icon } from '../widgets/icon.tsx'
import { Markup } from '../widgets/markup.tsx'

/** Covers the screen while the phone has no connection. With links, these come before the comment. */
export function TroubleshootConnectivity(view: ViewProps<TroubleshootConnectivityView>) {
  const { strings, statusIcon, isProcessing, buttonArray = [], linkList, event } = view
  const { classes } = useStyles()
  const comment = <Markup component="p" variant="subtitle2" className={classes.comment} html={strings.comment} />
  return (
    <main className={classes.container}>
      <div className={classes.progress}>
        {isProcessing && <LinearProgress color="secondary" aria-label="Looking for a connection" />}
      </div>
      <div className={classes.content}>
        <div className={classes.title}>
          <Markup component="h1" variant="h2" html={strings.title} />
          <Icon icon={statusIcon} classesIcon={classes.icon} />
        </div>
        <Markup component="p" variant="body2" html={strings.body} />
        {linkList ? (
          <ul className={classes.links}>
            {linkList.map(({ Id, caption }) => (
              <li key={Id}>
                <Button variant="text" onClick={() => event('linkAction', { linkId: String(Id) })}>
                  <Markup html={caption} />
                </Button>
              </li>
            ))}
          </ul>
        ) : (
          comment
        )}
      </div>
      {linkList && comment}
      <div className={classes.buttons}>
        {buttonArray.map(({ id, strings: { caption } }) => (
          <Button
            key={id}
            variant="contained"
            disableElevation
            disableRipple
            className={classes.button}
            onClick={() => event('buttonAction', { actionId: id })}
          >
            {caption}
          </Button>
        ))}
      </div>
    </main>
  )
}

const useStyles = makeStyles({ name: 'TroubleshootConnectivity' })(({ breakpoints, palette, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    flexDirection: 'column',
    overflow: 'auto',
    background: palette.background.default,
  },
  progress: { height: 4, flexShrink: 0 },
  content: { flexGrow: 1, padding: '45px 18px 0' },
  title: {
    display: 'flex',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    minHeight: 78,
    marginBottom: spacing(2),
  },
  icon: { fontSize: 40, color: palette.text.secondary },
  comment: { color: palette.text.secondary, marginTop: spacing(2) },
  links: { padding: 0, listStylePosition: 'inside' },
  buttons: { display: 'flex', flexDirection: 'column', gap: 8, padding: '30px 18px 55px' },
  button: { [breakpoints.up('sm')]: { width: 280, alignSelf: 'flex-end' } },
}))
