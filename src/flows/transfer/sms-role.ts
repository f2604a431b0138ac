import { apiRoot } from '#device'
import { configurationDomainNames } from '../toolkit/documents/domain-names.ts'

/** Whether this app may have the role of the phone's app for text messages, and has yet to give it back. */
export const smsRole = () => apiRoot.api.dataStore.localStorage(configurationDomainNames.transfer, { isHeld: false })
