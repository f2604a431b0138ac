import type { Sent } from '#contracts'
import type { CategoryCard } from '#contracts/guides'
import { apiRoot } from '#device'
import { whenAborted } from '#shared'
import { ratingRecords } from '../../diagnostics/content/article-rating.ts'
import { type CategoryNode, createContentClient } from '../../diagnostics/content/content-client.ts'
import { guidesIdentifiers } from '../../diagnostics/guidance/guide-configuration.ts'
import type { JourneyFlow } from '../../journey.ts'
import {
  createBackStages,
  createPreloaderHelper,
  createServiceCalls,
  defineReporter,
  fillAddress,
  loadDomainConfiguration,
  onPress,
  openAddress,
  readOr,
  record,
} from '../../toolkit/index.ts'
import { articleGuidesDocument, exploreDocument } from './explore-document.ts'
import {
  articlesOf,
  buildCategoryCards,
  searchBlock,
  toCategoryCard,
  toConfiguredCategoryCards,
} from './guide-cards.ts'
import { createGuideSearch } from './guide-search.ts'
import { readCategories } from './known-categories.ts'
import { readArticle } from './read-article.ts'

const createExploreContentReporter = defineReporter('exploreContentSessionGuid', {
  contentFlowStart: record('explore_content_start', (categoryId?: string) => ({ categoryId })),
  contentFlowEnd: record('explore_content_end'),
  logCategorySelected: record('explore_content_category_selected', (id: string) => ({ id })),
  logArticleSelected: record('explore_content_article_selected', (id: string, title?: string) => ({ id, title })),
  logSearchStart: record('explore_content_search_start'),
  logSearchAction: record(
    'explore_content_search',
    (search: { action: 'found'; resultId: string; term: string } | { action: 'close' }) => search,
  ),
  ...ratingRecords,
})
export type ExploreContentReporter = ReturnType<typeof createExploreContentReporter>

/** What it says where the document has no words for it. */
const plainWords = {
  guides_not_loaded_description: "We couldn't load the guides. ${checkConnection}$",
}

interface ExploreInput {
  /** Opens this category, not the list of them all. */
  categoryId?: string
  /** Opens this article. */
  topicId?: string
}

/** Guides about the phone, by category and by search. It ends when the customer goes back from the first page. */
export const exploreDeviceContentFlow: JourneyFlow<ExploreInput> = async toolkit => {
  const { action, event, input, signal, strings, tx, view, views } = toolkit
  const { logger, categoryId, topicId } = input
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const reporter = createExploreContentReporter(logger, signal)
  const stages = createBackStages(toolkit)
  reporter.contentFlowStart(categoryId)
  createPreloaderHelper(toolkit).show({ information: '', fullColor: true })
  event('toggleAppBarBackButton', { show: true })
  whenAborted(signal, () => event('toggleAppBarBackButton', { show: false }))
  await action(Promise.race([stages.back(signal), explore()]))
  reporter.contentFlowEnd()
  return {}

  async function explore(): Promise<unknown> {
    const [store, guides, client] = await action(
      Promise.all([
        loadDomainConfiguration(exploreDocument),
        guidesIdentifiers(device)
          .then(phone => loadDomainConfiguration(articleGuidesDocument, phone))
          .catch(() => undefined),
        createContentClient(device),
      ]),
    )
    strings({ english: plainWords })
    strings(store.strings)
    const showHeaderTitle = () => event('setAppTitle', { title: tx('tutorials_header_title') })
    showHeaderTitle()
    const look = { tx, store }
    const mapping = readOr(undefined, client.getDeviceProviderMapping)
    let show = (_: CategoryNode[]) => {}
    let nodes: CategoryNode[] = []
    const call = createServiceCalls(toolkit)
    // Whoever comes for one article can read that without them.
    const options = { isSilent: topicId !== undefined, describe: () => 'guides_not_loaded_description' }
    const seen = await action(
      readCategories(
        client,
        load => call(load, options),
        news => {
          nodes = news
          show(news)
        },
      ),
    )
    if (nodes.length === 0) nodes = seen

    const openArticle = onPress(toolkit, read)
    if (topicId && (await read({ articleId: topicId }))) return
    const firstCategory = categoryId && (await findCategory(categoryId))
    if (firstCategory) return openCategory(firstCategory, 0)

    const page = view(0, views.Tutorials, {
      title: tx('tutorials_app_title'),
      categories: buildCategoryCards(look, nodes),
      search: searchBlock(look),
      searchedContent: [],
    })
    show = news => page.updateIfShown({ categories: buildCategoryCards(look, news) })
    const search = createGuideSearch({ page, look, client, reporter, stages, nodes: () => nodes, toolkit })
    page.on('articleSelected', article => {
      search.found(article.articleId)
      return openArticle(article)
    })
    page.on(
      'showAllItemsInCategory',
      onPress(toolkit, async ({ categoryId }) => {
        reporter.logCategorySelected(categoryId)
        const category = await findCategory(categoryId)
        if (!category) return
        const opened = openCategory(category, 1)
        stages.answer(opened.remove, opened.signal)
      }),
    )
    return page

    function openCategory(category: Sent<CategoryCard>, slot: number) {
      const page = view(slot, views.Category, { category, search: searchBlock(look) })
      page.on('articleSelected', openArticle)
      return page
    }

    async function findCategory(id: string): Promise<Sent<CategoryCard> | undefined> {
      const configured = toConfiguredCategoryCards(look).find(card => card.id === id)
      if (configured) return configured
      const known = nodes.find(({ category }) => category === id)
      const node = known ?? (await action(readOr(undefined, () => client.loadCategoryExternalContent(id))))
      return node && toCategoryCard(node, look)
    }

    /** Answers false where there is nothing to read. */
    async function read({ articleId: id, articleTitle }: { articleId: string; articleTitle?: string }) {
      reporter.logArticleSelected(id, articleTitle)
      if (store.categories.some(({ articles }) => articles.some(article => article.id === id))) {
        openAddress(device, await action(addressOf(id)))
        return true
      }
      const title = articleTitle ?? articlesOf(nodes).find(({ itemId }) => itemId === id)?.title ?? ''
      const hasContent = await stages.run(
        readArticle,
        { id, title, device, logger, reporter, client, store, guides },
        { events: ['setAppTitle', 'toggleDeviceInfoPanel'] },
      )
      showHeaderTitle()
      return hasContent
    }

    /** The carrier's page about this very phone. */
    async function addressOf(articleId: string): Promise<string> {
      return fillAddress(articleId, { ...(await mapping), context: reporter.getContext() }, tx)
    }
  }
}
