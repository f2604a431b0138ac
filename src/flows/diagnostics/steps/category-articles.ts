import { createExternalContentProvider } from '../content/content-provider.ts'
import { type DiagnosticsSession, log } from '../session.ts'

/** Adds the articles of a category to what is suggested in it, once. Without a network there are none. */
export async function loadCategoryArticles(session: DiagnosticsSession, categoryId: string): Promise<void> {
  const { device, document, subCategories, toolkit } = session
  if (subCategories[categoryId]) return
  try {
    const provider = await createExternalContentProvider(device, toolkit)
    const content = await provider.loadCategoryExternalContent(categoryId, document.icons)
    if (!content) return
    const articles = provider.bindAdditionalContent(provider.bindGuidesToSuggestions(content.externalSuggestions))
    session.suggestions = [...session.suggestions, ...articles]
    subCategories[categoryId] = content.externalSubCategories
  } catch (error) {
    log('there are no articles for %s: %O', categoryId, error)
  }
}
