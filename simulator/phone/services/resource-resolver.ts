/*
 * Recognises resource addresses by their prefix alone, yet resolves none: every attempt throws,
 * and answers from providers are dropped.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const resourceResolver: Handlers<typeof serviceTables.resourceResolver> = {
  isResourceURI: ({ uri }) => uri.startsWith('lrm:'),
  resolve({ resourceURI }) {
    throw new Error(`There is no resource "${resourceURI}"`)
  },
  registerProvider: (_, { stopped }) => stopped(),
  providerResponse() {},
}
