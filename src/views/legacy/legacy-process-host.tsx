/*
 * Puts a process in a panel that slides up over the page, and chooses how it runs: in the desktop
 * shell, on a remote host or through a hidden frame. Each of the three gets the same `report`
 * callback, which ends the view through `done`. Being shown and being run are apart: hiding
 * shrinks the container but leaves the process mounted.
 */
import { IconButton, Slide } from '@mui/material'
import { use, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { LegacyProcessHostView } from '#contracts/legacy'
import type { ViewProps } from '../display/view-props.ts'
import { dialogPlace } from '../widgets/dialogs/dialog-place.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { useArrival } from '../widgets/layout/use-arrival.ts'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { FramedProcess } from './framed-process.tsx'
import { RemoteProcess } from './remote-process.tsx'
import { ShellProcess } from './shell-process.tsx'

/**
 * Runs a process of the maker's earlier system. A store's desktop shell shows its page; elsewhere the process has a window of
 * its own, and the page only starts it, or it runs on another machine, which sends a page of its own.
 */
export function LegacyProcessHost(props: ViewProps<LegacyProcessHostView>) {
  const { processUrl, hidden, showBackButton, closeIcon, remoteHost, strings, done, event } = props
  const { classes, cx } = useStyles()
  const words = useOwnWords()
  // Looked up once, so the way of running cannot change under a process that has started.
  const [isInShell] = useState(() => 'WebView' in window)
  // In the shell the panel stays closed until `ShellProcess` opens it through `onOpen`; elsewhere
  // it is open from the start.
  const [isOpen, setOpen] = useState(!isInShell)
  // `hidden` wins over an open panel, but nothing is unmounted, so the process goes on and can be
  // shown again.
  const isShown = isOpen && !hidden
  // Inside a dialog's place the container is positioned within that place instead of over the
  // whole window.
  const isInPlace = use(dialogPlace) !== null
  // Leaving by the close icon gives a report of null. The back button does not end the view here:
  // it raises `back` and leaves the rest to the flow.
  const report = (report: object | null | undefined) => done({ report })
  // The three conditions exclude each other, and the shell comes first: a `remoteHost` is not used
  // there. `FramedProcess` is what remains when there is neither.
  return (
    <div ref={useArrival()} className={cx(classes.container, isInPlace && classes.inPlace, !isShown && classes.hidden)}>
      {showBackButton && (
        <div className={classes.backButton}>
          <IconButton
            color="primary"
            size="small"
            aria-label={strings.back_button_caption}
            onClick={() => event('back', { report: null })}
          >
            <Icon icon={{ icon: 'arrow_back' }} />
          </IconButton>
        </div>
      )}
      <Slide in={isShown} direction="up">
        <div className={classes.frameContainer}>
          {closeIcon && (
            <IconButton className={classes.closeIcon} aria-label={words.close} onClick={() => done({ report: null })}>
              <Icon icon={closeIcon} />
            </IconButton>
          )}
          <div className={classes.frameNoOverflow}>
            {isInShell && <ShellProcess address={processUrl} onOpen={setOpen} onReport={report} />}
            {!isInShell && remoteHost && (
              <RemoteProcess remoteHost={remoteHost} strings={strings} event={event} onReport={report} />
            )}
            {!isInShell && !remoteHost && <FramedProcess address={processUrl} strings={strings} onReport={report} />}
          </div>
        </div>
      </Slide>
    </div>
  )
}

/**
 * The width leaves 8 px at either side until 1280 is reached: a container of 1000 px gives 984,
 * one of 1296 or more gives 1280. `hidden` works together with `overflow` on the container, which
 * clips the content at size zero. The last rule makes whatever element the process draws fill the
 * panel.
 */
const useStyles = makeStyles({ name: 'LegacyProcessHost' })(({ palette, shadows, shape, spacing }) => ({
  container: {
    position: 'fixed',
    inset: 0,
    zIndex: 100,
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    overflow: 'hidden',
  },
  /** It may run for long. The other tabs stay free to use. */
  inPlace: { position: 'absolute' },
  hidden: { width: 0, height: 0 },
  backButton: { width: '100%', padding: spacing(1) },
  frameContainer: {
    '--qor-legacy-process-host-width': 'min(1280px, calc(100% - 16px))',
    position: 'relative',
    flex: 1,
    width: 'var(--qor-legacy-process-host-width)',
    minHeight: 0,
    margin: spacing(1, 0),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    boxShadow: shadows[8],
  },
  closeIcon: { position: 'absolute', top: 15, insetInlineEnd: 15, zIndex: 1 },
  frameNoOverflow: {
    width: '100%',
    height: '100%',
    overflow: 'hidden',
    borderRadius: 'inherit',
    '& > *': { width: '100%', height: '100%', border: 0 },
  },
}))
