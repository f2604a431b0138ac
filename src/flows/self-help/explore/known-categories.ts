import { apiRoot } from '#device'
import { within } from '#shared'
import type { CategoryNode, ContentClient } from '../../diagnostics/content/content-client.ts'
import { createFlowLogger, readOr } from '../../toolkit/index.ts'
import { exploreDocument } from './explore-document.ts'

const log = createFlowLogger(exploreDocument.name)

/** How long the first categories ever may take to come, in milliseconds. */
const patience = 10_000

/**
 * The categories that the phone saw last, or where it has seen none, those of the service. What the service has by now
 * follows; nothing does where it can't be reached.
 */
export async function readCategories(
  client: ContentClient,
  onNews: (categories: CategoryNode[]) => void,
): Promise<CategoryNode[]> {
  const storage = apiRoot.api.dataStore.localStorage(exploreDocument.name, { categories: [] as CategoryNode[] })
  const loading = client.loadSubTree().catch((error): CategoryNode[] => {
    log.logError(error)
    return []
  })
  const kept = loading.then(async categories => {
    if (categories.length === 0) return
    onNews(categories)
    await storage.updateStorage({ categories })
  })
  kept.catch(log.logError)
  const seen = await readOr([], () => storage.getEntry('categories'))
  return seen.length > 0 ? seen : ((await within(patience, loading)) ?? [])
}
