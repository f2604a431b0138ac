import { Button, GlobalStyles, Portal, Typography } from '@mui/material'
import { use, useEffect, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { PrintDocumentView } from '#contracts/history'
import type { ViewProps } from '../../display/view-props.ts'
import { lowScreen } from '../../widgets/layout/page-width.ts'
import { useArrival } from '../../widgets/layout/use-arrival.ts'
import { inFrontContext } from '../../widgets/phone/in-front-context.ts'
import { printEvents } from '../../widgets/phone/print-events.ts'
import { useAllWords } from '../../widgets/text/all-words.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { useTimeout } from '../../widgets/use-timeout.ts'

/** In milliseconds: how long a device that can print may take to begin. */
const patience = 1000

/** Shows a document as it will be on paper, and has it printed after a while or when the customer says so. */
export function PrintDocument(props: ViewProps<PrintDocumentView>) {
  // It covers the whole screen, also what belongs to other customers.
  return (
    use(inFrontContext) && (
      <Portal>
        <Preview {...props} />
      </Portal>
    )
  )
}

function Preview({ html, previewTimeSeconds, fileName, strings, done }: ViewProps<PrintDocumentView>) {
  const { classes } = useStyles()
  const frame = useRef<HTMLIFrameElement>(null)
  const [isLoaded, setLoaded] = useState(false)
  const [isAsked, setAsked] = useState(false)
  const [mayBeUnable, setMayBeUnable] = useState(false)
  const words = useAllWords()
  const waits = isLoaded && previewTimeSeconds !== undefined
  useTimeout(print, waits ? previewTimeSeconds * 1000 : undefined)
  // Web views of phones may not print, and don't say so. Nor do iPhones say that they do.
  useTimeout(() => setMayBeUnable(true), isAsked ? patience : undefined)
  const hasStarted = useRef(false)
  useEffect(
    () => () => {
      if (hasStarted.current) printEvents.callPrintFinished()
    },
    [],
  )

  function prepare(): void {
    const page = frame.current?.contentDocument
    if (!page) return
    const preview = page.createElement('style')
    page.head.append(preview)
    const scaleDown = () => {
      preview.textContent = ''
      const { clientWidth, scrollWidth } = page.documentElement
      // What is made for paper alone shows nothing on a screen, and is wider than a phone.
      preview.textContent = `@media screen {
        html { zoom: ${clientWidth / (scrollWidth + 80)} }
        body { margin: 0; padding: 40px }
        #printOnly { visibility: visible !important }
      }`
    }
    scaleDown()
    const paper = frame.current?.contentWindow
    paper?.addEventListener('resize', scaleDown)
    paper?.addEventListener('beforeprint', () => setAsked(false))
    paper?.addEventListener('afterprint', () => done(undefined))
    // Under this name it is saved.
    if (fileName) page.title = fileName.replace(/\.pdf$/i, '')
    setLoaded(true)
  }

  function print(): void {
    if (!hasStarted.current) printEvents.callPrintStarted()
    hasStarted.current = true
    setAsked(true)
    frame.current?.contentWindow?.print()
  }

  return (
    <>
      {/* Pages over the first one are visible by themselves. */}
      <GlobalStyles styles={{ '#main *': { visibility: 'hidden !important' } }} />
      <div ref={useArrival()} className={classes.root}>
        <iframe
          ref={frame}
          title={fileName ?? 'Preview'}
          className={classes.sheet}
          srcDoc={html}
          // Its scripts don't run, and it can lead nowhere.
          sandbox="allow-same-origin allow-modals"
          onLoad={prepare}
        />
        <div className={classes.actions}>
          <Typography component="h2">
            {mayBeUnable ? words.cannotPrint : <Markup html={strings.dialogMessage} />}
          </Typography>
          <Button variant="contained" disabled={!isLoaded} onClick={print}>
            <Markup html={strings.openButtonCaption} />
          </Button>
          <Button onClick={() => done(undefined)}>
            <Markup html={strings.dismissButtonCaption} />
          </Button>
        </div>
      </div>
    </>
  )
}

const useStyles = makeStyles({ name: 'PrintDocument' })(({ palette, spacing, zIndex }) => ({
  root: {
    position: 'fixed',
    inset: 0,
    zIndex: zIndex.modal,
    display: 'flex',
    flexDirection: 'column',
    background: palette.background.default,
  },
  /** Paper is white in every theme. */
  sheet: { flex: 1, minHeight: 0, width: '100%', border: 0, background: palette.common.white, colorScheme: 'light' },
  actions: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(1),
    width: '100%',
    maxWidth: 480,
    margin: '0 auto',
    padding: spacing(2, 2.5, 3),
    textAlign: 'center',
    /** Beside each other they leave more room for the sheet. */
    [lowScreen]: {
      flexFlow: 'row-reverse wrap',
      paddingBlock: spacing(1),
      '& > *': { flex: 'auto' },
      '& > h2': { flexBasis: '100%' },
    },
  },
}))
