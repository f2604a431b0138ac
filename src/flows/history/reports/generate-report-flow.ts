import type { RenderedReport } from '#contracts/history'
import type { FlowProcedure } from '#engine'
import { deepMerge } from '#shared'
import {
  createFlowLogger,
  loadDomainConfiguration,
  loadIfThere,
  loadTheme,
  mergeExtensionTheme,
} from '../../toolkit/index.ts'
import { reportDocument, storePrintingDocument } from './report-document.ts'
import { type ReportFormat, reportHelpersByType, type SessionSelector } from './report-helpers.ts'

export interface GenerateReportRequest {
  context: SessionSelector
  format?: ReportFormat | undefined
  /** Shows the report and leaves it on the screen. */
  presentEmail?: boolean | undefined
  /** It is a part of another journey, which has a language and a theme. */
  isNotStandAlone?: boolean | undefined
  /** Has the host app make a PDF document of the page. */
  renderPdf?: boolean | undefined
}

export interface GeneratedReport extends RenderedReport {
  subject: string
}

const log = createFlowLogger(reportDocument.name)
const usualLanguage = 'english'

/** Makes a report of a session. There is none of a session that can't be found, or of a kind that has no reports. */
export const generateReportFlow: FlowProcedure<
  GenerateReportRequest,
  GeneratedReport | null | undefined
> = async toolkit => {
  const { action, input, tx, strings, view, views } = toolkit
  const { context, format, presentEmail, isNotStandAlone, renderPdf = false } = input
  log.flowStart()
  const [document, theme] = await action(Promise.all([loadDomainConfiguration(reportDocument), loadTheme()]))
  if (!isNotStandAlone) {
    const { language: wanted = '' } = format ?? {}
    const language = Object.hasOwn(document.strings, wanted) ? wanted : usualLanguage
    toolkit.language(language, [usualLanguage])
    toolkit.viewerParameters({ theme, language })
  }
  const createHelpers = reportHelpersByType[context.type]
  if (!createHelpers) {
    log.log('Report type is not supported')
    return undefined
  }
  const helpers = await action(createHelpers({ tx, strings, format }))
  const found = await action(helpers.getReportInput(context))
  if (!found) return null

  log.log('Generating report')
  const { colorPalletteIdForPrinting } = await action(loadIfThere(storePrintingDocument))
  const { palette = {} } = colorPalletteIdForPrinting ? mergeExtensionTheme(theme, colorPalletteIdForPrinting) : {}
  // Paper is never dark.
  const paper = palette.type === 'dark' ? {} : structuredClone(palette)
  const customPalette = deepMerge(paper, document.options.customPalette)
  const page = view(0, views.ShareableReport, {
    ...found.report,
    presentEmail,
    renderPdf,
    customPalette,
  })
  const closed = new Promise<RenderedReport>(resolve => page.on('close', resolve))
  const { reportHtml, reportPdf } = (await action(Promise.race([page, closed]))) ?? {}
  log.log('Generating report complete successfully')
  log.flowEnd()
  const { staticReportBodyHtml } = found
  return {
    reportHtml: staticReportBodyHtml
      ? String(staticReportBodyHtml)
      : // Mails are drawn out of sight.
        reportHtml?.replace('style="display: none;"', ''),
    reportPdf,
    subject: String(found.subject),
  }
}
