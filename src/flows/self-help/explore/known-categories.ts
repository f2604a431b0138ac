import type { CategoryNode, ContentClient } from '../../diagnostics/content/content-client.ts'
import { createFlowLogger, memoryOf, readOr } from '../../toolkit/index.ts'
import { exploreDocument } from './explore-document.ts'

const log = createFlowLogger(exploreDocument.name)

/**
 * The categories that the phone saw last; what the service has by now follows. Where the phone has seen none, they are those of the
 * service, which `wait` has the customer wait for.
 */
export async function readCategories(
  client: ContentClient,
  wait: (load: () => Promise<CategoryNode[]>) => Promise<CategoryNode[]>,
  onNews: (categories: CategoryNode[]) => void,
): Promise<CategoryNode[]> {
  const storage = memoryOf(exploreDocument.name, { categories: [] as CategoryNode[] })
  const load = async () => {
    const categories = await client.loadSubTree()
    if (categories.length > 0) {
      onNews(categories)
      storage.updateStorage({ categories }).catch(log.logError)
    }
    return categories
  }
  const seen = await readOr([], () => storage.getEntry('categories'))
  if (seen.length === 0) return wait(load).catch(() => [])
  load().catch(log.logError)
  return seen
}
