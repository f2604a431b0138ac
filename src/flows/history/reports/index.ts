export { generateReportFlow } from './generate-report-flow.ts'
