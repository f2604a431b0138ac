import { type ContextLogger, registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'
import type { DataExportInput } from './data-export-sdk.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    dataExport: DataExportApi
  }
}

/** Tables of past records, for stores. */
export class DataExportApi extends CloudServiceApi {
  static override readonly apiName = 'dataExport'
  private readonly operation = this.load(async () => (await import('./data-export-sdk.ts')).DataExportSdk)
  private readonly request = this.operation('GetDataExport')

  getDataExport(input: DataExportInput, logger?: ContextLogger) {
    return this.request({ input }, logger)
  }
}
registerApi(DataExportApi)
