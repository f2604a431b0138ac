/*
 * Mounts one React root in the given element and swaps its content test by test. A show stores the
 * new settings and draws the content inside the words, the theme and a fresh frame; clear draws
 * nothing but keeps the settings of the last show. Content is held back behind a waiting sign
 * until a theme exists, which comes from the device's theme store, or at once from the kit's
 * default when noTheme is set. Closing unmounts the root, after which nothing more can be drawn.
 */
import { createTheme, type Theme, Typography } from '@mui/material'
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { makeStyles } from 'tss-react/mui'
import type { ThemeConfiguration } from '#contracts'
import type { VantrelInstance } from '#device'
import { buildTheme, Look, OwnWords, useBackCapture, useClosedByBack } from '#views/widgets'
import { logError } from '../widgets/log.ts'
import { Waiting } from '../widgets/waiting.tsx'

interface StageSettings {
  onBack(): void
  /** Draws in the kit's own theme. */
  noTheme: boolean | undefined
}

export type Stage = ReturnType<typeof openStage>

/** Draws tests into the element, one after another, in the app's theme. */
export function openStage(element: HTMLElement, vantrel: VantrelInstance, words: Record<string, string> = {}) {
  const root = createRoot(element)
  let settings: StageSettings = { onBack() {}, noTheme: false }
  let shown = 0
  function draw(content: ReactNode): void {
    // The count becomes the key of the frame, so React discards the previous frame with all state
    // below it. Showing the same test twice therefore starts it afresh, while InTheme stays
    // mounted and keeps the theme already loaded.
    shown += 1
    const inTheme = (
      <OwnWords value={words}>
        <InTheme vantrel={vantrel} element={element} {...settings}>
          <Frame key={shown}>{content}</Frame>
        </InTheme>
      </OwnWords>
    )
    // Whatever leaves the page has cleaned up when this is over.
    flushSync(() => root.render(inTheme))
  }
  return {
    show(content: ReactNode, changed: StageSettings): void {
      settings = changed
      draw(content)
    },
    clear: () => draw(null),
    close: () => root.unmount(),
  }
}

interface InThemeProps extends StageSettings {
  vantrel: VantrelInstance
  element: HTMLElement
  children: ReactNode
}

function InTheme({ vantrel, element, noTheme = false, onBack, children }: InThemeProps) {
  const configuration = useThemeDocument(noTheme ? undefined : vantrel)
  const theme = useMemo(() => {
    // Undefined as long as no configuration is known, which keeps the children from being drawn.
    // An empty configuration counts as known.
    if (noTheme) return withDialogsIn(element, createTheme())
    return configuration && withDialogsIn(element, buildTheme(configuration, document.dir === 'rtl' ? 'rtl' : 'ltr'))
  }, [noTheme, configuration, element])
  useClosedByBack(onBack)
  useBackCapture(onBack)
  return <Look theme={theme ?? createTheme()}>{theme ? children : <ThemeOnItsWay />}</Look>
}

/** The app behind is out of reach, so dialogs open in here. */
function withDialogsIn(element: HTMLElement, theme: Theme): Theme {
  const { MuiModal } = theme.components ?? {}
  // The container comes last so that it wins over one set by the theme, while the other modal
  // defaults survive.
  const defaultProps = { ...MuiModal?.defaultProps, container: () => element }
  return { ...theme, components: { ...theme.components, MuiModal: { ...MuiModal, defaultProps } } }
}

/** The phone's copy of the theme, and the newest as soon as it is there. Without either the kit's own has to do. */
function useThemeDocument(vantrel: VantrelInstance | undefined): ThemeConfiguration | undefined {
  const [configuration, setConfiguration] = useState<ThemeConfiguration>()
  useEffect(() => {
    if (!vantrel) return
    const { configuration } = vantrel.api
    const kept = configuration.getStore('theme').promise()
    const newest = configuration.fetchStore('theme').promise()
    // The kept copy only fills a gap. If the newest has arrived first, the older one must not
    // replace it.
    kept.then(store => store && setConfiguration(known => known ?? (store as ThemeConfiguration)), logError)
    newest.then(store => store && setConfiguration(store as ThemeConfiguration), logError)
    // Once both requests have settled without a theme, an empty configuration ends the wait. One
    // that is already there stays.
    void Promise.allSettled([kept, newest]).then(() => setConfiguration(known => known ?? {}))
  }, [vantrel])
  return configuration
}

function Frame({ children }: { children: ReactNode }) {
  const { classes } = useStyles()
  const frame = useRef<HTMLDivElement>(null)
  // Screen readers go on here, unless a dialog takes the focus.
  useEffect(() => frame.current?.focus({ preventScroll: true }), [])
  return (
    <Typography ref={frame} component="div" tabIndex={-1} className={classes.frame}>
      {children}
    </Typography>
  )
}

function ThemeOnItsWay() {
  const { classes } = useStyles()
  return (
    <div className={classes.waiting}>
      <Waiting size={48} />
    </div>
  )
}

const useStyles = makeStyles()(({ palette }) => ({
  frame: {
    position: 'absolute',
    inset: 0,
    overflow: 'hidden',
    outline: 0,
    color: palette.text.primary,
    background: palette.background.default,
    userSelect: 'none',
    WebkitUserSelect: 'none',
  },
  waiting: { position: 'fixed', inset: 0, display: 'grid', placeContent: 'center' },
}))
