/*
 * Tells of the lost connection with a title, an icon and a body text, and offers links and buttons
 * to do something about it. It keeps no state: all it shows comes from the view's input, and
 * presses go back as `linkAction` or `buttonAction` with the id of what was pressed. A thin bar at
 * the top moves while `isProcessing` is set.
 */
import { Button, LinearProgress, Link } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { TroubleshootConnectivityView } from '#contracts/home'
import { ActionState } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { lowScreen } from '../widgets/layout/page-width.ts'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'

/** Covers the screen while the phone has no connection. With links, these come before the comment. */
export function TroubleshootConnectivity(view: ViewProps<TroubleshootConnectivityView>) {
  // `linkList` gets no default, unlike `buttonArray`, because its absence chooses the layout. An
  // empty list still counts as given: the comment then stands above the buttons.
  const { strings, statusIcon, isProcessing, buttonArray = [], linkList, event } = view
  const { classes } = useStyles()
  const words = useOwnWords()
  // Made once and placed in one of two spots: above the buttons when there are links, else right
  // under the body text.
  const comment = <Markup component="p" variant="subtitle2" className={classes.comment} html={strings.comment} />
  // `role="status"` on the body lets a screen reader speak a new text without moving the focus. A
  // link's `Id` is turned into a string for the event, while a button's id goes out as it came.
  return (
    <Page
      classes={{ content: classes.content, actions: classes.actions }}
      header={
        <div className={classes.progress}>
          {isProcessing && <LinearProgress color="secondary" aria-label={words.lookingForConnection} />}
        </div>
      }
      actions={
        <>
          {linkList && comment}
          {buttonArray.map(({ id, state, strings: { caption } }) => (
            <Button
              key={id}
              variant="contained"
              disableElevation
              disableRipple
              className={classes.button}
              disabled={state === ActionState.Disabled}
              onClick={() => event('buttonAction', { actionId: id })}
            >
              {caption}
            </Button>
          ))}
        </>
      }
    >
      <div className={classes.title}>
        <Markup component="h1" variant="h2" html={strings.title} />
        <Icon icon={statusIcon} classesIcon={classes.icon} />
      </div>
      <Markup component="p" variant="body1" html={strings.body} role="status" />
      {linkList ? (
        <ul className={classes.links}>
          {linkList.map(({ Id, caption }) => (
            <li key={Id}>
              <Link
                component="button"
                variant="body1"
                className={classes.link}
                onClick={() => event('linkAction', { linkId: String(Id) })}
              >
                <Markup html={caption} />
              </Link>
            </li>
          ))}
        </ul>
      ) : (
        comment
      )}
    </Page>
  )
}

/**
 * `progress` keeps its height of 4 while the bar is absent, so the page does not jump when the bar
 * comes or goes. In `button` the `lowScreen` entry stands last, so where both entries apply the
 * width is `auto` and not 280.
 */
const useStyles = makeStyles({ name: 'TroubleshootConnectivity' })(({ breakpoints, palette, spacing }) => ({
  progress: { height: 4, flexShrink: 0 },
  content: { paddingTop: 45, [lowScreen]: { paddingTop: spacing(1) } },
  title: {
    display: 'flex',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    gap: spacing(2),
    minHeight: 78,
    marginBottom: spacing(2),
    [lowScreen]: { minHeight: 0, marginBottom: spacing(1) },
  },
  icon: { fontSize: 40, color: palette.text.secondary },
  comment: { margin: spacing(2, 0), color: palette.text.secondary },
  links: { margin: spacing(2, 0), paddingInlineStart: spacing(2.5) },
  /** Reaches below its text, so that a thumb finds it and the point stands beside the first line. */
  link: { minHeight: 44, paddingBottom: 20, textAlign: 'start', verticalAlign: 'top' },
  actions: { maxWidth: 700, paddingBottom: 55, textAlign: 'start', [lowScreen]: { paddingBottom: spacing(1) } },
  button: { [breakpoints.up('sm')]: { width: 280, alignSelf: 'flex-end' }, [lowScreen]: { width: 'auto' } },
}))
