import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  ShareableReport: {
    load: async () => (await import('./report-template-html.tsx')).TessalineReportTemplateHtml,
    styleName: 'ReportTemplateHtml',
  },
})
