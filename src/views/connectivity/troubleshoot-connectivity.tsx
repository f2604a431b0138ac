/*
 * Fills the area of its positioned ancestor with a title, an icon, a text and buttons. It keeps no
 * state: the props decide what is shown, and presses go out through `event`, as `linkAction` with
 * the link's id or `buttonAction` with the button's. Whether `linkList` is given decides where the
 * comment stands.
 */
import { Button, LinearProgress, Link } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TroubleshootConnectivityView } from '#contracts'
import type { ViewProps } from '../view-props.ts'
import { Icon } from '../widgets/icon.tsx'
import { Markup } from '../widgets/markup.tsx'

/** Covers the screen while the phone has no connection. With links, these come before the comment. */
export function TroubleshootConnectivity(view: ViewProps<TroubleshootConnectivityView>) {
  const { strings, statusIcon, isProcessing, buttonArray = [], linkList, event } = view
  const { classes } = useStyles()
  // Made once and put in one of two places: under the body text, or above the buttons when there
  // are links. The test is for the list itself, so an empty `linkList` also moves the comment
  // down.
  const comment = <Markup component="p" variant="subtitle2" className={classes.comment} html={strings.comment} />
  // The box around the progress bar is always there and 4px high, so the content doesn't jump when
  // `isProcessing` changes. A link's `Id` goes out as a string: 7 becomes '7'.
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
                <Link component="button" variant="body1" onClick={() => event('linkAction', { linkId: String(Id) })}>
                  <Markup html={caption} />
                </Link>
              </li>
            ))}
          </ul>
        ) : (
          comment
        )}
      </div>
      <div className={classes.buttons}>
        {linkList && comment}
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

/**
 * `content` grows, which pushes the buttons to the bottom on a tall screen; when all of it is too
 * high, the container scrolls. Buttons stretch over the full width on narrow screens and are 280px
 * wide at the end side from `sm` up.
 */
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
  content: { flexGrow: 1, width: '100%', maxWidth: 736, margin: '0 auto', padding: '45px 18px 0' },
  title: {
    display: 'flex',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    gap: spacing(2),
    minHeight: 78,
    marginBottom: spacing(2),
  },
  icon: { fontSize: 40, color: palette.text.secondary },
  comment: { color: palette.text.secondary, margin: spacing(2, 0) },
  links: {
    display: 'grid',
    gap: 4,
    paddingInlineStart: spacing(2.5),
    '& button': { minHeight: 44, textAlign: 'start' },
  },
  buttons: {
    display: 'flex',
    flexDirection: 'column',
    gap: 8,
    width: '100%',
    maxWidth: 736,
    margin: '0 auto',
    padding: '16px 18px 55px',
  },
  button: { [breakpoints.up('sm')]: { width: 280, alignSelf: 'flex-end' } },
}))
