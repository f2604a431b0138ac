import { apiRoot, type ContextLogger, registerApi } from '#device'
import type { ScreenDamageAnalysisResult } from '#shared'
import { CloudServiceApi } from '../cloud-service-api.ts'
import type { GetNextActionInput, InitSessionInput } from './machine-learning-types.ts'
import type { ScreenDamageAnalysisInput } from './screen-damage-analysis.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    machineLearning: MachineLearningApi
  }
}

/** Where the analysis lies in the maker's cloud, where the customer's store doesn't say. */
const analysis = { store: 'machineLearning', defaultPath: '/machine-learning/rest/analyze/screen-damage' }

/** Has pictures judged by the maker's trained models, and lets customers talk to an assistant. */
export class MachineLearningApi extends CloudServiceApi {
  static override readonly apiName = 'machineLearning'
  private readonly operation = this.load(async () => (await import('./machine-learning-sdk.ts')).MachineLearningSdk)
  private readonly init = this.operation('InitSession')
  private readonly next = this.operation('GetNextAction')

  readonly initSession = (input: InitSessionInput, logger?: ContextLogger) => this.init({ input }, logger)
  readonly getNextAction = (input: GetNextActionInput, logger?: ContextLogger) => this.next({ input }, logger)

  /** Finds the damage on a photographed screen. The address and the token are the customer's own unless given. */
  async analyzeScreenDamage(
    input: ScreenDamageAnalysisInput,
    access: { apiUrl?: string | undefined; token?: string | undefined } = {},
  ): Promise<ScreenDamageAnalysisResult> {
    const [{ requestScreenDamageAnalysis }, { endpointOf }] = await Promise.all([
      import('./screen-damage-analysis.ts'),
      import('../call-service.ts'),
    ])
    const token = access.token || (await apiRoot.api.auth.getAuthToken().promise()).token
    const apiUrl = access.apiUrl || endpointOf(analysis, await this.getConfiguration())
    return requestScreenDamageAnalysis(input, apiUrl, token)
  }
}
registerApi(MachineLearningApi)
