import { apiRoot } from '#device'
import { configurationDomainNames, getDeviceLanguage, loadDomainConfiguration } from '../../toolkit/index.ts'

const usualLanguage = 'english'

/** The language of a store's screen, while one runs. */
export const storeScreen: { language?: string | undefined } = {}

/** The language that a customer reads mails in: that of their phone or, in a store, the one chosen there. */
export async function reportLanguage(): Promise<string> {
  if (storeScreen.language) return storeScreen.language
  try {
    const { channel } = await loadDomainConfiguration(configurationDomainNames.home)
    if (channel === 'OnDevice') return await getDeviceLanguage(apiRoot.api.deviceManager.defaultDevice)
    const { selectedLanguage } = await loadDomainConfiguration(configurationDomainNames.retailDockyra)
    return typeof selectedLanguage === 'string' && selectedLanguage ? selectedLanguage : usualLanguage
  } catch {
    return usualLanguage
  }
}
