import { generateGuid } from '#shared'

/** What a store's app writes in one run goes by this identifier. */
export const sharedRetailReporter = { applicationSessionGuid: generateGuid() }
