import { array, type InferOutput, number, object, optional, record, string, unknown } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, iconDescriptor, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)
const icons = optional(record(string(), iconDescriptor), {})

/** A page of the carrier's, by its address. The captions hold that under the article's id. */
const article = object({
  id: string(),
  title: optional(string(), ''),
  description: optional(string(), ''),
  /** Its icon is named by a key of the icons for articles. */
  action: optional(object({ icon: optional(object({ icon: string() })) })),
  contentType: optional(array(string()), []),
})
export type ConfiguredArticle = InferOutput<typeof article>

/** What the app adds to the articles of the content service. */
export const exploreDocument = documentContract(
  configurationDomainNames.exploreDeviceContent,
  object({
    strings: optional(captions, {}),
    icons: optional(
      object({
        articles: icons,
        /** By the ids of the categories. */
        categories: icons,
        searchIcon: icon,
        searchNoResultsIcon: icon,
        back_icon_slider: icon,
        next_icon_slider: icon,
        video_action_icon: icon,
        video_suggestion_action_icon: icon,
      }),
      {},
    ),
    options: optional(object({ minimumCharsSearch: optional(number()) }), {}),
    categories: optional(
      array(object({ id: string(), title: optional(string(), ''), articles: optional(array(article), []) })),
      [],
    ),
    contentRating: optional(unknown()),
  }),
)
export type ExploreDocument = InferOutput<typeof exploreDocument.schema>

/** The guides that lead through what an article is about, by its title. */
export const articleGuidesDocument = documentContract(
  configurationDomainNames.guidance,
  object({
    /** Those that there are for the phone. */
    guides: optional(array(object({ id: string() })), []),
    articlesGuideMapping: optional(array(object({ articleTitle: string(), guideIds: array(string()) })), []),
    strings: optional(captions, {}),
    prompts: optional(object({ guidanceMultiSelectPrompt: optional(object({ title: text })) }), {}),
    icons: optional(object({ suggestionAction: icon }), {}),
  }),
)
export type ArticleGuidesDocument = InferOutput<typeof articleGuidesDocument.schema>
