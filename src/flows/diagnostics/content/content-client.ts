import type { ContentItemType, DeviceAttributes } from '#cloud'
import { apiRoot, type Device } from '#device'
import { sleep } from '#shared'
import { getDeviceLanguage, queryDeviceInfoByType } from '../../toolkit/index.ts'

/** An article as lists have it. */
export interface ArticleItem {
  itemId: string | null
  title?: string | null | undefined
  shortDescription?: string | null | undefined
  contentType?: ContentItemType[] | null | undefined
}

/** Articles about one part of the phone, and those about parts of that. */
export interface CategoryNode {
  category: string | null
  title: string | null
  items: ArticleItem[] | null
  subCategories: { category: string | null; title: string | null; items: ArticleItem[] | null }[] | null
}

/** What an article consists of. */
export type ArticleContent = { contentType: ContentItemType | null; body: string | null }[]

export type ContentClient = Awaited<ReturnType<typeof createContentClient>>

/** Asks the content service for help with this phone. Only a service that can't be asked at all fails. */
export async function createContentClient(device: Device) {
  const [facts, locale] = await Promise.all([
    queryDeviceInfoByType(apiRoot, ['OS', 'Make', 'Model', 'OSVersion'], device),
    getDeviceLanguage(device),
  ])
  const { Make: make, Model: model, OS: os, OSVersion: osVersion } = facts as Record<string, string | undefined>
  const deviceAttributes: DeviceAttributes = { make, model, os, osVersion }
  const { contentProvider } = apiRoot.api.qorCloud

  const client = {
    osVersion,

    /** A category with those within it, or all there are. */
    async loadSubTree(category?: string): Promise<CategoryNode[]> {
      const { categories } = await contentProvider.getCategoryTreeWithSubItems({ category, locale, deviceAttributes })
      if (!Array.isArray(categories)) throw new Error('Missing Categories')
      return categories
    },

    loadCategoryExternalContent: async (category: string | undefined): Promise<CategoryNode | undefined> =>
      category ? (await client.loadSubTree(category))[0] : undefined,

    /** What a search finds; nothing at all where the service could not look. */
    async getContent(searchTerm: string, minimumLength = 0): Promise<ArticleItem[] | undefined> {
      if (searchTerm.length < minimumLength) {
        await sleep(1000)
        return []
      }
      const { status, items } = await contentProvider.searchItems({ searchTerm, locale, deviceAttributes })
      if (Array.isArray(items)) return items
      return status === 'OK' && !items ? [] : undefined
    },

    async getArticleByItemId(itemId: string): Promise<ArticleContent> {
      const { content } = await contentProvider.getItemContent({ itemId, deviceAttributes })
      return content ?? []
    },

    /** What the carrier's pages call the phone. */
    async getDeviceProviderMapping() {
      const { providerDeviceMake, providerDeviceModel } = await contentProvider.getProviderMakeModel({
        deviceAttributes: { make, model, os },
      })
      return { providerDeviceMake, providerDeviceModel }
    },
  }
  return client
}
