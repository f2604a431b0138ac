import { clientSets } from '#native'
import { readDomain, type Store } from '../apis/configuration-api.ts'
import { createApiFacade, type VantrelInstance } from './api-facade.ts'

/** The API objects of the phone that the app runs on. Calls made before the phone can be reached wait. */
export const apiRoot: VantrelInstance & { loadConfiguration(domain: string): Promise<Store | undefined> } = {
  api: createApiFacade(clientSets.default),

  /** The configuration document of a domain; nothing where there is none. */
  loadConfiguration: domain => readDomain(apiRoot.api, domain),
}
