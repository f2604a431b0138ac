/*
 * Maps the name of a view to a loader that imports its module when called, given either as a bare
 * import or as a load function that picks one export.
 */
import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  DeviceTimeline: () => import('./device-timeline.tsx'),
  Emails: {
    load: async () => (await import('./reports/mail/repair-mail.tsx')).RepairReturnReportTemplateHtml,
    styleName: 'RepairReturnReportTemplateHtml',
  },
  Eligibility: { load: async () => (await import('./sections/eligibility-accordion.tsx')).EligibilityAccordion },
  PrintDocument: () => import('./reports/print-document.tsx'),
  ShareableReport: () => import('./reports/shareable-report.tsx'),
})
