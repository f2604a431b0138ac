import type { ApiFacade, Store } from '#device'
import { ConfigurationErrorCode } from '#native'
import { warnOnce } from '#shared'

/** The store of a service. Customers only see that something doesn't load, so the console names a store that is missing. */
export async function readStore(
  { configuration }: Pick<ApiFacade, 'configuration'>,
  name: string,
  identifiers?: Record<string, string[]>,
): Promise<Store> {
  try {
    return await configuration.fetchStore(name, identifiers).promise()
  } catch (error) {
    if (Object(error).code === ConfigurationErrorCode.GetValueNotFound)
      warnOnce(`The configuration "${name}" is missing`)
    throw error
  }
}
