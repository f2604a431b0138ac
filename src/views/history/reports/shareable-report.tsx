import createCache from '@emotion/cache'
import { CacheProvider } from '@emotion/react'
import { useTheme } from '@mui/material'
import { ThemeProvider } from '@mui/system'
import { type ComponentType, useEffect, useMemo, useRef, useState } from 'react'
import type { ShareableReportInput, ShareableReportView } from '#contracts/history'
import { forPaper } from '../../display/paper-theme.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Preloader } from '../../prompts/preloader.tsx'
import { loadCleaner } from '../../widgets/text/markup.tsx'
import { ReportTemplateHtml } from './mail/report-template-html.tsx'
import { drawnReport, mailDocument, paperDocument, styleKey } from './report-document.ts'
import { SessionReport } from './session-report.tsx'

declare global {
  interface Window {
    /** The host app makes a PDF document of the page. */
    takePdf?(): unknown
  }
}

type ShareableReportProps = ViewProps<ShareableReportView> & {
  /** Another look's mails. */
  Mail?: ComponentType<ShareableReportInput>
}

/** Draws a report once, as it will be on paper or in a mail, and answers with the document unless it stays on the screen. */
export function ShareableReport({ Mail = ReportTemplateHtml, ...props }: ShareableReportProps) {
  const { templateName, presentEmail, renderPdf, customPalette, done, event } = props
  const isForPaper = templateName === 'SessionReport'
  const staysOnScreen = presentEmail || (isForPaper && renderPdf)
  const theme = useTheme()
  const paperTheme = useMemo(
    () => forPaper(theme, isForPaper ? customPalette : undefined),
    [theme, isForPaper, customPalette],
  )
  // What the report is styled with goes along with it.
  const [styles] = useState(() => createCache({ key: styleKey, speedy: false }))
  const report = useRef<HTMLDivElement>(null)
  const [isReady, setReady] = useState(false)

  // Even where the texts' markup can't be cleaned there is a report: without them.
  useEffect(() => void loadCleaner().finally(() => setReady(true)), [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a report is handed out once, as it was first drawn
  useEffect(() => {
    if (!isReady) return undefined
    if (isForPaper && renderPdf) {
      const timer = setTimeout(() => window.takePdf?.(), 50)
      return () => clearTimeout(timer)
    }
    if (staysOnScreen) return undefined
    const html = report.current ? drawnReport(report.current) : ''
    done({ reportHtml: isForPaper ? paperDocument(html) : mailDocument(html, theme), reportPdf: '' })
    return undefined
  }, [isReady])

  return (
    <>
      {!staysOnScreen && <Preloader fillBackground done={nothing} event={event} />}
      {isReady && (
        <div
          ref={report}
          style={{ position: 'absolute', inset: 0, overflow: staysOnScreen ? 'auto' : 'hidden' }}
          // A report on the screen can be read on by key.
          tabIndex={staysOnScreen ? 0 : undefined}
        >
          <ThemeProvider theme={paperTheme}>
            {isForPaper ? (
              <CacheProvider value={styles}>
                <SessionReport {...props} />
              </CacheProvider>
            ) : (
              <Mail {...props} />
            )}
          </ThemeProvider>
        </div>
      )}
    </>
  )
}

/** It shows no way on. */
const nothing = () => {}
