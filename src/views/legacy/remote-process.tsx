/*
 * Joins a relay room, asks the remote host there for its page and shows that page in a sandboxed
 * frame. `RemoteProcess` owns the connection: it asks until the page comes or the time is up, and
 * ends with a null report when the host says `close`. `RemoteDisplay` then carries messages
 * between frame and room, and tells the host when the frame is out of sight. Both use the same
 * client, so the connection must outlast the display's cleanup.
 */
import { Button, CircularProgress } from '@mui/material'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { LegacyProcessHostView } from '#contracts/legacy'
import { RelayApiClient } from '#native'
import { generateGuid, isRecord, sleep } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { useAllWords } from '../widgets/text/all-words.ts'
import { Markup } from '../widgets/text/markup.tsx'

type Props = ViewProps<LegacyProcessHostView>
type RemoteHost = NonNullable<Props['remoteHost']>

/** What is said in the room, by type. */
enum RemoteHostDisplayMessage {
  KeepAlive = 'keep-alive',
  GetDisplayClient = 'get-display-client',
  GetLastStatus = 'get-last-status',
  ResumeScreenEvents = 'resume-screen-events',
  PauseScreenEvents = 'pause-screen-events',
  /**
   * This one and `close` come from the remote host; those above are sent from here.
   */
  DisplayClientHtml = 'display-client-html',
  Close = 'close',
}

/**
 * Three minutes, in milliseconds.
 */
const keepAliveInterval = 180_000
/** How often the page is asked for, and how long to wait between two times. */
const requests = 60
/**
 * Sixty requests with 1000 ms after each give the host about a minute before the timeout.
 */
const pause = 1000

interface RemoteProcessProps extends Pick<Props, 'strings' | 'event'> {
  remoteHost: RemoteHost
  onReport(report: object | null): void
}

/** A process on another machine. That sends a page into the room of both, which then shows what it does. */
export function RemoteProcess({ remoteHost, strings, event, onReport }: RemoteProcessProps) {
  const { classes } = useStyles()
  const [html, setHtml] = useState('')
  const [isTimedOut, setTimedOut] = useState(false)
  const [client, setClient] = useState<RelayApiClient>()
  // An effect event sees the props of the latest render, although the effect that calls it runs
  // only once.
  const tell = useEffectEvent((type: 'start' | 'timeout') =>
    event('agentPairing', { type, roomId: remoteHost.roomId ?? '' }),
  )
  const end = useEffectEvent(() => onReport(null))

  // biome-ignore lint/correctness/useExhaustiveDependencies: a process runs once
  useEffect(() => {
    const { relayServiceUrl, token, roomId } = remoteHost
    // Without a room there is nobody to ask, so no connection is made.
    if (!roomId) return
    const gone = new AbortController()
    // A plain variable, since the loop below must see the change at once; the `html` state would
    // keep its first value in this closure.
    let hasPage = false
    const relay = new RelayApiClient(relayServiceUrl, {
      group: 'browser',
      authToken: token,
      roomId,
      autoConnectionRenewal: true,
      keepAliveMessages: {
        enable: true,
        message: { type: RemoteHostDisplayMessage.KeepAlive },
        intervalMs: keepAliveInterval,
      },
    })
    relay.message(message => {
      // `Object` turns null into an empty object, so that taking it apart does not throw.
      const { type, data } = Object(message) as { type?: string; data?: unknown }
      if (type === RemoteHostDisplayMessage.Close) {
        void relay.disconnect()
        end()
      }
      // One page is enough, however often it was asked for.
      if (type !== RemoteHostDisplayMessage.DisplayClientHtml || hasPage) return
      hasPage = true
      setHtml(String(data))
    })
    // Kept in state because the display needs the client while rendering, and it exists only once
    // the effect has run.
    setClient(relay)
    const askForPage = async () => {
      await relay.connect()
      // The component may have gone while the connection was being made; then the flow must not
      // hear of a start.
      if (gone.signal.aborted) return
      tell('start')
      // A page that comes during a pause ends the loop when that pause is over, so up to a second
      // later. The display does not wait for this, as the message handler has already set `html`.
      for (let request = 0; !hasPage && request < requests; request += 1) {
        relay.sendMessage({ type: RemoteHostDisplayMessage.GetDisplayClient })
        await sleep(pause, gone.signal)
      }
      if (hasPage) relay.sendMessage({ type: RemoteHostDisplayMessage.GetLastStatus })
      else {
        tell('timeout')
        setTimedOut(true)
      }
    }
    // An error after unmounting comes from breaking off and is kept quiet; others are logged.
    askForPage().catch(error => gone.signal.aborted || console.error(error))
    return () => {
      // `RemoteDisplay` sends its pause from its own cleanup in the same unmount. Disconnecting
      // right here could come before that, so it waits for a microtask.
      gone.abort()
      // The page's last word still goes out.
      queueMicrotask(() => relay.disconnect())
    }
  }, [])

  // The timeout is asked for first, so its text stays even if a page comes later.
  const message = isTimedOut
    ? strings.remote_host_timeout
    : html
      ? strings.done_loading_message
      : strings.loading_message
  // The display is laid over the message and its spinner, so these need not be taken away when the
  // page appears.
  return (
    <div className={classes.remoteHostContainer}>
      <div className={classes.iframeContainer}>
        {!isTimedOut && <CircularProgress size={48} className={classes.circularProgress} />}
        <Markup component="div" className={classes.iframeMessage} html={message} />
        {isTimedOut && (
          <Button variant="contained" onClick={() => onReport({})}>
            <Markup html={strings.back_button_caption} />
          </Button>
        )}
      </div>
      {html && client && <RemoteDisplay html={html} client={client} event={event} />}
    </div>
  )
}

interface RemoteDisplayProps extends Pick<Props, 'event'> {
  html: string
  client: RelayApiClient
}

/** The remote host's page, in a frame that reaches nothing of the app. The host rests while nobody sees it. */
function RemoteDisplay({ html, client, event }: RemoteDisplayProps) {
  const { classes } = useStyles()
  const frame = useRef<HTMLIFrameElement>(null)
  // The page chooses the names of its events, which the type of `event` cannot know, hence the
  // cast. As an effect event it also keeps a new `event` prop from running the effect again.
  const raise = useEffectEvent((name: string, data: unknown) =>
    (event as (name: string, data: unknown) => void)(name, data),
  )

  useEffect(() => {
    const { current: element } = frame
    if (!element) return
    const gone = new AbortController()
    // Any window can post here, so only messages from this frame's own window are answered. The
    // page first says `ready`, and only then is the HTML sent, since before that nobody in the
    // frame would be listening. After that it can send into the room with `send`, or raise an
    // event with `eventName`.
    const answer = ({ data, source }: MessageEvent) => {
      if (source !== element.contentWindow || !isRecord(data)) return
      // The sandbox has no `allow-same-origin`, so the frame's origin is opaque and cannot be
      // named as a target; `*` is what reaches it.
      if (data.ready) element.contentWindow?.postMessage({ html }, '*')
      if ('send' in data) client.sendMessage(data.send)
      if (typeof data.eventName === 'string') raise(data.eventName, data.eventData)
    }
    window.addEventListener('message', answer, { signal: gone.signal })
    // Comes on top of the handler in `RemoteProcess`. The check stops it from passing anything on
    // after the cleanup.
    client.message(received => {
      if (!gone.signal.aborted) element.contentWindow?.postMessage({ received }, '*')
    })

    // One id for each run of the effect, sent with every pause and resume of that run.
    const data = { displayClientId: generateGuid() }
    // Starts as seen, in step with the `show(true)` below. An observer that first finds the frame
    // visible thus sends nothing, and one that finds it out of sight sends a single pause.
    let isSeen = true
    const show = (isVisible: boolean) => {
      isSeen = isVisible
      const { PauseScreenEvents, ResumeScreenEvents } = RemoteHostDisplayMessage
      client.sendMessage({ type: isVisible ? ResumeScreenEvents : PauseScreenEvents, data })
    }
    show(true)
    const observer = new IntersectionObserver(([entry]) => {
      if (entry && entry.isIntersecting !== isSeen) show(entry.isIntersecting)
    })
    observer.observe(element)
    // Ends with a pause, so the host is not left sending to a display that is gone.
    return () => {
      gone.abort()
      observer.disconnect()
      show(false)
    }
  }, [client, html])

  return (
    <iframe
      ref={frame}
      title={useAllWords().remoteScreen}
      className={classes.display}
      sandbox="allow-scripts"
      src="./remote-display.html"
    />
  )
}

/**
 * `display` fills the whole container, on white, so that the message below does not shine through
 * a page without a background.
 */
const useStyles = makeStyles({ name: 'LegacyProcessHost' })(({ palette, spacing }) => ({
  remoteHostContainer: { position: 'relative', width: '100%', height: '100%', overflow: 'auto' },
  iframeContainer: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(3),
    height: '100%',
    padding: spacing(3),
    textAlign: 'center',
  },
  iframeMessage: {},
  circularProgress: { color: palette.primary.main },
  display: { position: 'absolute', inset: 0, width: '100%', height: '100%', border: 0, background: '#fff' },
}))
