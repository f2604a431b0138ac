import { generateGuid } from '#shared'
import { hasLocalStorage, localStorageAccessor } from '../apis/local-storage.ts'

interface ClientDetails {
  id: string
  name: string
}

const storage = localStorageAccessor<{ ldm?: { client?: ClientDetails } }>('qorVantrel', {})

/** How this station calls itself. Nothing is known or kept where there is no local storage. */
export const LdmClientDetails = {
  async getDetails(): Promise<ClientDetails | undefined> {
    return hasLocalStorage() ? (await storage.getEntry('ldm'))?.client : undefined
  },

  /** A station keeps its identifier when its name changes. */
  async setDetails({ name }: Pick<ClientDetails, 'name'>): Promise<void> {
    if (!hasLocalStorage()) return
    const ldm = await storage.getEntry('ldm')
    await storage.updateStorage({ ldm: { ...ldm, client: { id: ldm?.client?.id || generateGuid(), name } } })
  },
}
