import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import { loadDomainConfiguration } from '../../toolkit/index.ts'
import {
  type ConfiguredSuggestion,
  type DiagnosticsConfiguration,
  diagnosticsDocument,
} from '../diagnostics-document.ts'
import { type GuidesStore, guidanceDocument } from '../guidance/guidance-document.ts'
import { mapSuggestionsToGuides } from '../guidance/suggested-guides.ts'
import type { SubCategory } from '../results/diagnostics-category-summaries.ts'
import { articleSuggestion, type ExternalContentItem, videoIcon } from './article-suggestion.ts'
import { createContentClient } from './content-client.ts'
import { type AdditionalContent, externalContentDocument } from './external-content-document.ts'

/** A suggestion that may come with something of the app's own beside its article. */
export type SuggestionWithContent = ConfiguredSuggestion & { additionalExternalContent?: AdditionalContent | undefined }

type Icons = DiagnosticsConfiguration['icons']
export type ExternalContentProvider = Awaited<ReturnType<typeof createExternalContentProvider>>

/** Articles about the phone, as suggestions. Without a network there are none. */
export async function createExternalContentProvider(
  device: Device,
  { tx, strings }: Pick<FlowToolkit, 'tx' | 'strings'>,
) {
  const [client, guides, diagnostics, external] = await Promise.all([
    createContentClient(device),
    loadDomainConfiguration(guidanceDocument).catch((): GuidesStore | undefined => undefined),
    loadDomainConfiguration(diagnosticsDocument),
    loadDomainConfiguration(externalContentDocument).catch(() => ({ additionalContent: [] })),
  ])
  const text = (key: string | null | undefined) => (key ? String(tx(key)) : '')

  const provider = {
    diagnostics,
    guides,

    /** Adds the captions of articles and guides to a flow's own. */
    setFlowStrings(toolkit: Pick<FlowToolkit, 'strings'>) {
      toolkit.strings(diagnostics.strings)
      if (guides) toolkit.strings(guides.strings)
    },

    bindGuidesToSuggestions: <Suggestion extends ConfiguredSuggestion>(suggestions: Suggestion[]): Suggestion[] =>
      guides ? mapSuggestionsToGuides(client.osVersion ?? '', guides, suggestions, tx) : suggestions,

    /** Adds what the app has to say to the suggestions that it is for. */
    bindAdditionalContent: (suggestions: ConfiguredSuggestion[]): SuggestionWithContent[] =>
      suggestions.map(suggestion => {
        const isFor = ({ contentId, contentName, mapByName }: AdditionalContent) =>
          contentId !== undefined &&
          (mapByName
            ? contentName !== undefined && text(suggestion.title).toLowerCase() === contentName.toLowerCase()
            : contentId === suggestion.id)
        const additionalExternalContent = external.additionalContent.find(isFor)
        return additionalExternalContent ? { ...suggestion, additionalExternalContent } : suggestion
      }),

    /** What a search finds. */
    getContent: async (searchTerm: string): Promise<ExternalContentItem[]> =>
      (await client.getContent(searchTerm)) ?? [],

    findByItemId: client.getArticleByItemId,

    /** The articles of a category, and those of the categories within it. */
    async loadCategoryExternalContent(category: string | undefined, icons: Icons = diagnostics.icons) {
      if (!category) return undefined
      const tree = await client.loadCategoryExternalContent(category)
      if (!tree) throw new Error('Missing Categories')
      const externalSubCategories: SubCategory[] = (tree.subCategories ?? []).map(({ category: id, title, items }) => ({
        id: id ?? '',
        title: text(title),
        icon: icons[id ?? ''],
        expanded: false,
        items: (items ?? []).map(item => ({
          id: item.itemId ?? '',
          title: text(item.title),
          icon: videoIcon(item, icons),
        })),
      }))
      const externalSuggestions = (tree.items ?? []).map(item =>
        articleSuggestion(item, tree.category ?? category, icons, text),
      )
      return { externalSuggestions, externalSubCategories }
    },
  }
  strings(diagnostics.strings)
  return provider
}
