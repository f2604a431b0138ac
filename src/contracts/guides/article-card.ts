import type { ActionState } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

/** An article as lists offer it. Its texts may hold markup. */
export interface ArticleCard {
  id: string
  title?: string | undefined
  description: string
  category?: { caption: string; icon?: IconDescriptor | undefined } | undefined
  /** The button that opens it. */
  action: {
    id?: string | undefined
    state?: ActionState | undefined
    icon?: IconDescriptor | undefined
    strings: { caption: string }
  }
  /** What the article consists of, in words. */
  contentType?: string[] | undefined
}

/** Articles about one part of the phone. */
export interface CategoryCard {
  id: string
  title: string
  icon?: IconDescriptor | undefined
  showAllString: string
  articles: ArticleCard[]
}

/** A field to look for articles, and what to say when there are none. */
export interface ArticleSearch {
  placeholder: string
  searchIcon?: IconDescriptor | undefined
  /** The page shows what was found, in place of the categories. */
  isSearchShown?: boolean | undefined
  noResults?: string | undefined
  searchNoResultsIcon?: IconDescriptor | undefined
}

export interface FoundArticle {
  itemId: string
  title: string
  icon?: IconDescriptor | undefined
}
