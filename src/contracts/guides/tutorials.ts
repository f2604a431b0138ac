import type { ArticleCard, ArticleSearch, CategoryCard, FoundArticle } from './article-card.ts'

/** All there is to learn about the phone: by category, or by what the customer looks for. */
export interface TutorialsView {
  input: {
    title: string
    popular?: { title: string; items: ArticleCard[] } | undefined
    categories: CategoryCard[]
    search: ArticleSearch
    searchedContent: FoundArticle[]
    isSearchInProgress?: boolean | undefined
    /** What the found articles were looked for with. */
    searchTerm?: string | undefined
  }
  result: undefined
  events: {
    searchTerm: { searchTerm: string }
    showSearchOption: { show: boolean }
    articleSelected: { articleId: string; articleTitle?: string }
    showAllItemsInCategory: { categoryId: string }
  }
}

/** All articles of one category. */
export interface CategoryView {
  input: { category: CategoryCard; search: ArticleSearch }
  result: undefined
  events: { articleSelected: { articleId: string } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Tutorials: TutorialsView
    Category: CategoryView
  }
}
