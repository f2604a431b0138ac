import { randomUUID } from 'node:crypto'
import { cloudEndpoint } from './endpoint.ts'

const schema = `
  scalar GetCategoriesInput
  scalar StartCategoryInput
  scalar GetRealTimeDiagnosticsStatusInput
  scalar GetDiagnosticsHistoryInput

  type Query {
    getCategories(input: GetCategoriesInput!): Categories
    getRealTimeDiagnosticsStatus(input: GetRealTimeDiagnosticsStatusInput!): RealTimeStatus
    getDiagnosticsHistory(input: GetDiagnosticsHistoryInput!): History
  }
  type Mutation { startCategory(input: StartCategoryInput!): StartedCategory }

  type Category { qorId: String providerId: String description: String }
  type Categories { status: String responseId: String provider: String categories: [Category!] }
  type StartedCategory { status: String responseId: String provider: String }
  type RealTimeStatus {
    status: String
    responseId: String
    provider: String
    category: Category
    completionStatus: String
    completionPercent: Int
  }
  type History { status: String responseId: String provider: String sessions: [Session!] }
  type Session { category: Category startTime: String endTime: String result: String tests: [Test!] }
  type Test { code: String name: String result: String }
`

const categories = [
  { qorId: 'battery', providerId: 'GSX-BATTERY', description: 'Battery' },
  { qorId: 'display', providerId: 'GSX-DISPLAY', description: 'Display' },
  { qorId: 'sound', providerId: 'GSX-SOUND', description: 'Sound' },
]

/** In milliseconds: how long a category's tests take. */
const runTime = 3000

interface Run {
  category: (typeof categories)[number]
  startedAt: number
}

/** By the device's identifier, its runs with the newest first. */
const runs = new Map<string, Run[]>()

interface AboutDevice {
  input: { deviceIdentifier: { value: string }; providerCategoryId?: string; numberOfSessionsToReturn?: number }
}

const answer = (status: string, members = {}) => ({
  status,
  responseId: randomUUID(),
  provider: 'APPLE_GSX',
  ...members,
})

const runsOf = ({ input }: AboutDevice) => runs.get(input.deviceIdentifier.value) ?? []
const isOver = ({ startedAt }: Run) => Date.now() - startedAt >= runTime

/** Tests that an outside provider runs on a phone; here they take a while and find nothing wrong. */
export const remoteDiagnostics = cloudEndpoint(schema, {
  getCategories: () => answer('OK', { categories }),

  startCategory(asked: AboutDevice) {
    const category = categories.find(({ providerId }) => providerId === asked.input.providerCategoryId)
    if (!category) return answer('INVALID_TESTS_CATEGORY')
    runs.set(asked.input.deviceIdentifier.value, [{ category, startedAt: Date.now() }, ...runsOf(asked)])
    return answer('OK')
  },

  getRealTimeDiagnosticsStatus(asked: AboutDevice) {
    const [run] = runsOf(asked)
    if (!run) return answer('NO_DATA_FOR_DEVICE')
    const completionStatus = isOver(run) ? 'COMPLETED' : 'IN_PROGRESS'
    const completionPercent = Math.min(Math.round(((Date.now() - run.startedAt) / runTime) * 100), 100)
    return answer('OK', { category: run.category, completionStatus, completionPercent })
  },

  getDiagnosticsHistory(asked: AboutDevice) {
    const sessions = runsOf(asked)
      .filter(isOver)
      .slice(0, asked.input.numberOfSessionsToReturn)
      .map(({ category, startedAt }) => ({
        category,
        startTime: new Date(startedAt).toISOString(),
        endTime: new Date(startedAt + runTime).toISOString(),
        result: 'SUCCESS',
        tests: [{ code: `${category.providerId}-1`, name: category.description, result: 'PASSED' }],
      }))
    return answer('OK', { sessions })
  },
})
