import { defineViews } from '../display/define-views.tsx'

export const views = defineViews({
  DeviceTimeline: () => import('./device-timeline.tsx'),
  Eligibility: { load: async () => (await import('./sections/eligibility-accordion.tsx')).EligibilityAccordion },
  PrintDocument: () => import('./reports/print-document.tsx'),
  ShareableReport: () => import('./reports/shareable-report.tsx'),
})
