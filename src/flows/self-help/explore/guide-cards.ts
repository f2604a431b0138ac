import { ContentItemType } from '#cloud'
import type { IconDescriptor, Sent } from '#contracts'
import type { ArticleCard, ArticleSearch, CategoryCard } from '#contracts/guides'
import type { Translate } from '#engine'
import { ActionState } from '#shared'
import type { ArticleItem, CategoryNode } from '../../diagnostics/content/content-client.ts'
import { translateOrDefault } from '../../toolkit/index.ts'
import type { ConfiguredArticle, ExploreDocument } from './explore-document.ts'

interface Look {
  tx: Translate
  store: ExploreDocument
}

/** Whether there is something to press, and to open then. */
export const isReadable = ({ itemId, title }: ArticleItem) => Boolean(itemId && title)

/** Every article of the categories and of those within them, once. */
export function articlesOf(nodes: readonly CategoryNode[]): ArticleItem[] {
  const lists = nodes.flatMap(({ items, subCategories }) => [items, ...(subCategories ?? []).map(({ items }) => items)])
  return [...new Map(lists.flatMap(items => items ?? []).map(item => [item.itemId, item])).values()]
}

/** The articles of the service as cards, by title. */
export function toArticleCards(items: readonly ArticleItem[], { tx, store }: Look): Sent<ArticleCard>[] {
  const { articles: icons } = store.icons
  const cards = items.filter(isReadable).map(({ itemId, title, shortDescription, contentType }) => {
    const isLink = contentType?.includes(ContentItemType.Link)
    return {
      id: itemId ?? '',
      title: title ?? '',
      description: shortDescription ?? '',
      action: {
        id: title ?? '',
        state: ActionState.Enabled,
        icon: (isLink && icons.link_button) || icons.default_icon,
        strings: { caption: tx(isLink ? 'tutorials_link_button_label' : 'tutorials_article_button_label') },
      },
      contentType: contentType?.map(kind => tx(kind)),
    }
  })
  return cards.sort(byTitle)
}

function toCustomArticleCards(articles: readonly ConfiguredArticle[], { tx, store }: Look): Sent<ArticleCard>[] {
  const cards = articles.map(({ id, title, description, action, contentType }) => ({
    id,
    title: tx(title),
    description: tx(description),
    action: {
      id,
      state: ActionState.Enabled,
      icon: store.icons.articles[action?.icon?.icon ?? ''],
      strings: { caption: tx('article_button_label') },
    },
    contentType: contentType.map(kind => tx(kind)),
  }))
  return cards.sort(byTitle)
}

/** A category without articles of its own has those of the categories within it. */
export function toCategoryCard(
  { category, title, items, subCategories }: CategoryNode,
  { tx, store }: Look,
): Sent<CategoryCard> {
  const id = category ?? ''
  const articles = items?.length ? items : (subCategories ?? []).flatMap(({ items }) => items ?? [])
  return {
    id,
    title: title ? tx(title) : '',
    icon: store.icons.categories[id],
    showAllString: tx('tutorials_category_show_all'),
    articles: toArticleCards(articles, { tx, store }),
  }
}

export function toConfiguredCategoryCards({ tx, store }: Look): Sent<CategoryCard>[] {
  return store.categories.map(({ id, title, articles }) => ({
    id,
    title: tx(title),
    icon: store.icons.categories[id],
    showAllString: tx('tutorials_category_show_all'),
    articles: toCustomArticleCards(articles, { tx, store }),
  }))
}

/** The configured categories, then those of the service that have anything to read, by title. */
export function buildCategoryCards(look: Look, nodes: readonly CategoryNode[]): Sent<CategoryCard>[] {
  const cards = nodes.map(node => toCategoryCard(node, look)).filter(({ articles }) => articles.length > 0)
  return [...toConfiguredCategoryCards(look), ...cards.sort(byTitle)]
}

export function searchBlock({ tx, store }: Look, isSearchShown = false, hasFailed = false): Sent<ArticleSearch> {
  return {
    isSearchShown,
    placeholder: tx('tutorials_category_search_placeholder'),
    noResults: hasFailed
      ? translateOrDefault('tutorials_category_search_failed', "We couldn't search. Please try again in a moment.", tx)
      : tx('tutorials_category_search_no_results'),
    searchIcon: store.icons.searchIcon,
    searchNoResultsIcon: store.icons.searchNoResultsIcon,
  }
}

/** A found article says when there is a video to watch. */
export function resultIcon({ contentType }: ArticleItem, { store }: Look): IconDescriptor | undefined {
  if (!contentType?.includes(ContentItemType.VideoTag)) return undefined
  return store.icons.video_suggestion_action_icon ?? { icon: 'videocam', iconType: 'material' }
}

type Titled = { title?: unknown }
const byTitle = (one: Titled, other: Titled) => String(one.title).localeCompare(String(other.title))
