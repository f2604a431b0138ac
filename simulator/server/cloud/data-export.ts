/*
 * Answers a GraphQL query with a table of store events, whose ages in days are counted back from
 * the moment of the request, so that the samples stay equally recent.
 */
import { cloudEndpoint } from './endpoint.ts'

const day = 24 * 60 * 60

/** What was done in a store, by how many days ago that was. */
const done = [
  [0.1, 'Health check', 'Aldermoor', 'Seven'],
  [0.5, 'Repair ordered', 'Corvane', 'Two'],
  [2, 'Phone bought', 'Aldermoor', 'Six'],
  [3, 'Repair ordered', 'Aldermoor', 'Seven'],
  [5, 'Device taken back', 'Corvane', 'Two'],
  [6, 'Health check', 'Fenwick', 'X1'],
  [20, 'Phone bought', 'Corvane', 'One'],
] as const

/** Tables of what stores did. */
export const dataExport = cloudEndpoint(
  `
  scalar GetDataExportInput
  scalar Rows
  type Query { getDataExport(input: GetDataExportInput!): DataExport }
  type DataExport { results: Table }
  type Table { fields: [String!] rows: Rows }
`,
  {
    getDataExport({ input: { from, to } }: { input: { from: number; to: number } }) {
      const now = Date.now() / 1000
      // Times are in seconds, as from and to are, and both ends count. An age of 0.5 gives a time
      // 43,200 seconds ago. Only toISOString needs milliseconds again.
      const rows = done
        .map(([ago, ...facts]) => ({ time: now - ago * day, facts }))
        .filter(({ time }) => time >= from && time <= to)
        .map(({ time, facts }) => [new Date(time * 1000).toISOString(), ...facts])
      // The names follow the order of each row: the time, then the facts as listed in done.
      return { results: { fields: ['time', 'journey', 'make', 'model'], rows } }
    },
  },
)
