import { cloudEndpoint } from './endpoint.ts'

const schema = `
  scalar GetIssueInput
  scalar ListIssuesInput
  scalar ListLabelsInput
  scalar SearchInput
  type Query {
    getIssue(input: GetIssueInput!): OneIssue
    listIssues(input: ListIssuesInput!): Issues
    listLabels(input: ListLabelsInput!): Labels
    search(input: SearchInput!): Issues
  }
  type OneIssue { status: String issue: Issue }
  type Issues { status: String issues: [Issue!] }
  type Labels { status: String labels: [String!] }
  type Issue {
    id: String
    tests: [String!]
    title: String
    description: String
    suggestions: [String!]
    associatedLabels: [String!]
  }
`

const issues = [
  {
    id: 'battery-drain',
    title: 'The battery runs down fast',
    description: 'The phone does not last through the day any more.',
    tests: ['battery_health_qualification', 'battery_temperature'],
    suggestions: ['replace_battery', 'save_power'],
    associatedLabels: ['battery'],
  },
  {
    id: 'no-signal',
    title: 'No calls and no data',
    description: 'The phone finds no network, or keeps losing it.',
    tests: ['connectivity_sim_card', 'connectivity_signal_strength'],
    suggestions: ['leave_airplane_mode', 'insert_sim'],
    associatedLabels: ['connections'],
  },
]

/** Known problems of phones. */
export const devicesIssues = cloudEndpoint(schema, {
  getIssue({ input }: { input: { id: string } }) {
    const issue = issues.find(({ id }) => id === input.id)
    return issue ? { status: 'OK', issue } : { status: 'INVALID_INPUT' }
  },
  listIssues: () => ({ status: 'OK', issues }),
  listLabels: () => ({ status: 'OK', labels: [...new Set(issues.flatMap(issue => issue.associatedLabels))] }),
  search: ({ input: { searchTerm = '' } }: { input: { searchTerm?: string } }) => ({
    status: 'OK',
    issues: issues.filter(({ title }) => title.toLowerCase().includes(searchTerm.toLowerCase())),
  }),
})
