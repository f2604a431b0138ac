import { apiRoot, type ContextLogger, registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'
import type { SendFlowUpdateInput } from './flow-integration-sdk.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    flowIntegration: FlowIntegrationApi
  }
}

/** Tells a journey what the outside system that started it knows, and that system what became of the journey. */
export class FlowIntegrationApi extends CloudServiceApi {
  static override readonly apiName = 'flowIntegration'
  private readonly operation = this.load(async () => (await import('./flow-integration-sdk.ts')).FlowIntegrationSdk)
  private readonly update = this.operation('SendFlowUpdate')

  readonly getFlowParameters = this.operation('GetFlowParameter')

  /** The caller's record gets the version that was sent. */
  async sendFlowUpdate(variables: { input: SendFlowUpdateInput }, logger?: ContextLogger) {
    if (!variables.input.clientInfo) {
      const { version } = await apiRoot.api.host.getFrameworkInfo().promise()
      variables.input.clientInfo = { version }
    }
    return this.update(variables, logger)
  }
}
registerApi(FlowIntegrationApi)
