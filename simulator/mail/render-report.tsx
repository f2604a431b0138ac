/*
 * Runs the app's report flow on an engine of its own for each mail, with the views rendered out of
 * sight, and returns the flow's result.
 */
import { createRoot } from 'react-dom/client'
import { LocalTransport, Tidewell } from '#engine'
import { generateReportFlow } from '#flows/history/reports'
import { viewInterfaces, Wrapper } from '#views'
import type { SentReport } from '../server/cloud/messaging.ts'

/** Makes the mail that a report was asked for with. */
export async function renderReport({ timelineContext: context, language, reportParameters }: SentReport) {
  const transport = new LocalTransport()
  const engine = new Tidewell({ transport, views: viewInterfaces })
  // Never attached to the document, so nothing of it shows.
  const unseen = document.createElement('div')
  const page = createRoot(unseen)
  page.render(<Wrapper transport={transport} />)
  try {
    const { customerName, storeName } = reportParameters
    return await engine.start(generateReportFlow, { context, format: { customerName, storeName, language } })
  } finally {
    // Runs after a failed flow too, so no rendered tree is left behind.
    page.unmount()
  }
}
