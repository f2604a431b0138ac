import { request, serviceTable, text } from './service-table.ts'

export enum KeystoreRequest {
  GetKeysForServices,
}

/** Keys that the phone keeps for named services. */
export const keystore = serviceTable('keystore', KeystoreRequest, {
  getKeysForServices: request(KeystoreRequest.GetKeysForServices, text('service'), text('otherService')).answers<
    Record<string, { key: string } | undefined>
  >(),
})
