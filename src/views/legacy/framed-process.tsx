/*
 * Starts a process by loading its address in a frame of no size, with a randomly chosen port
 * added, and then looks for it on that port through a WebSocket. The state goes from `waiting` to
 * `running` or `absent`, and only `absent` offers a button, which reports an empty object. What
 * the process sends goes through `readReport` to `onReport`.
 */
import { Button, CircularProgress } from '@mui/material'
import { useEffect, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { LegacyProcessHostView } from '#contracts/legacy'
import { sleep } from '#shared'
import { Markup } from '../widgets/text/markup.tsx'

interface FramedProcessProps {
  address: string
  strings: LegacyProcessHostView['input']['strings']
  onReport(report: object): void
}

/** How often the process is looked for, and how long to wait between two looks. */
const tries = 10
/**
 * Ten failed looks with 1000 ms after each make at least ten seconds before the process counts as
 * absent.
 */
const pause = 1000

/** A page that starts a process in a window of its own. That answers on a port of this computer, which the address names. */
export function FramedProcess({ address, strings, onReport }: FramedProcessProps) {
  const { classes } = useStyles()
  // Ranges from 10000 to 65535, the highest port there is: a random 0.5 gives 37767.5, rounded to
  // 37768. It is kept in state because a new port on a later render would change the frame's `src`
  // and load the process again, while `listen` still asks at the old one.
  const [port] = useState(() => Math.round(10_000 + Math.random() * 55_535))
  const [state, setState] = useState<'waiting' | 'running' | 'absent'>('waiting')
  // biome-ignore lint/correctness/useExhaustiveDependencies: a process runs once
  useEffect(() => {
    // Once this is aborted at unmount, `listen` starts no further look, messages are dropped and
    // no state is set.
    const gone = new AbortController()
    void listen(port, gone.signal, onReport).then(isThere => {
      if (!gone.signal.aborted) setState(isThere ? 'running' : 'absent')
    })
    return () => gone.abort()
  }, [])
  const isWaiting = state === 'waiting'
  return (
    <div className={classes.iframeContainer}>
      {isWaiting && <CircularProgress size={48} className={classes.circularProgress} />}
      <Markup
        component="div"
        className={classes.iframeMessage}
        html={isWaiting ? strings.loading_message : strings.done_loading_message}
      />
      {state === 'absent' && (
        <Button variant="contained" onClick={() => onReport({})}>
          <Markup html={strings.back_button_caption} />
        </Button>
      )}
      <iframe title="process" aria-hidden tabIndex={-1} className={classes.iframe} src={withPort(address, port)} />
    </div>
  )
}

/**
 * `set` replaces a `wsrport` that is already there and keeps the other parameters: `?a=1` with
 * port 20000 becomes `?a=1&wsrport=20000`. The address must be absolute, or `URL` throws.
 */
function withPort(address: string, port: number): string {
  const parts = new URL(address)
  parts.searchParams.set('wsrport', String(port))
  return parts.href
}

/** Answers whether the process could be reached. Its first message is its report. */
async function listen(port: number, signal: AbortSignal, onReport: (report: object) => void): Promise<boolean> {
  for (let attempt = 0; attempt < tries && !signal.aborted; attempt += 1) {
    const socket = new WebSocket(`ws://localhost:${port}/`)
    // The promise settles once, by whichever of open or error comes first. The message handler is
    // set before the socket opens, so an early report is not lost, and it stays in place after
    // `listen` has answered.
    const isOpen = await new Promise<boolean>(resolve => {
      socket.onopen = () => resolve(true)
      socket.onerror = () => resolve(false)
      socket.onmessage = ({ data }) => signal.aborted || onReport(readReport(data))
    })
    if (isOpen) {
      signal.addEventListener('abort', () => socket.close())
      return true
    }
    await sleep(pause)
  }
  return false
}

/**
 * Gives an object whatever arrives: `{"a":1}` as it is, `null` as `{}` through `Object`, and text
 * that is not JSON as `{}` through the catch.
 */
function readReport(message: unknown): object {
  try {
    return Object(JSON.parse(String(message || '{}')))
  } catch {
    return {}
  }
}

const useStyles = makeStyles({ name: 'LegacyProcessHost' })(({ palette, spacing }) => ({
  iframeContainer: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(3),
    padding: spacing(3),
    textAlign: 'center',
  },
  iframeMessage: {},
  circularProgress: { color: palette.primary.main },
  iframe: { width: 0, height: 0, border: 0 },
}))
