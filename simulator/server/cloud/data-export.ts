import { cloudEndpoint } from './endpoint.ts'

/** Tables of what stores did; here none did anything. */
export const dataExport = cloudEndpoint(
  `
  scalar GetDataExportInput
  scalar Rows
  type Query { getDataExport(input: GetDataExportInput!): DataExport }
  type DataExport { results: Table }
  type Table { fields: [String!] rows: Rows }
`,
  { getDataExport: () => ({ results: { fields: ['deviceIMEI', 'submissionDate', 'storeId', 'status'], rows: [] } }) },
)
