import { articles } from './content/articles.ts'
import { cloudEndpoint } from './endpoint.ts'

const schema = `
  scalar SearchItemsInput
  scalar GetItemContentInput
  scalar GetCategoryTreeInput
  scalar GetProviderMakeModelInput

  type Query {
    getCategories(account: [String!]!, deviceAttributes: InputDeviceAttributes!, category: String): [Category!]
    getContent(account: [String!]!, deviceAttributes: InputDeviceAttributes!, category: String, itemId: String): Item
    searchItems(input: SearchItemsInput!): Found
    getItemContent(input: GetItemContentInput!): ItemContent
    getCategoryTree(input: GetCategoryTreeInput!): CategoryTree
    getProviderMakeModel(input: GetProviderMakeModelInput!): ProviderMakeModel
  }
  input InputDeviceAttributes { os: String make: String model: String osVersion: String }
  type Category { contentProvider: String providerDeviceIdentifier: String category: String items: [Item!] }
  type Item {
    itemId: String
    contentProvider: String
    providerDeviceIdentifier: String
    category: String
    title: String
    shortDescription: String
    content: [Content!]
    contentType: [String!]
  }
  type Content { contentType: String body: String }

  type Found { status: String contentProvider: String providerDeviceIdentifier: String items: [Item!] }
  type ItemContent { status: String content: [Content!] }
  type CategoryTree { status: String contentProvider: String providerDeviceIdentifier: String categories: [Branch!] }
  type Branch { category: String title: String subCategories: [Branch!] items: [Item!] }
  type ProviderMakeModel {
    status: String
    provider: String
    providerDeviceMake: String
    providerDeviceModel: String
  }
`

interface DeviceAttributes {
  make?: string
  model?: string
}

interface Asked {
  deviceAttributes: DeviceAttributes
  category?: string
  itemId?: string
}

const source = ({ make, model }: DeviceAttributes) => ({
  contentProvider: 'KINTAVO_KMS',
  providerDeviceIdentifier: `${make}/${model}`,
})

const itemsFor = ({ deviceAttributes, category, itemId }: Asked) =>
  articles
    .filter(article => (!category || article.category === category) && (!itemId || article.itemId === itemId))
    .map(({ body, isLink, ...article }) => {
      const contentType = isLink ? 'LINK' : 'HTML'
      return {
        ...article,
        ...source(deviceAttributes),
        contentType: [contentType],
        content: [{ contentType, body }],
      }
    })

const categoryNames = [...new Set(articles.map(({ category }) => category))]

/** What each category is called in a tree of them. */
const titles: Record<string, string> = {
  battery: 'Battery and charging',
  connectivity: 'Calls and connections',
  storage: 'Storage',
  display: 'Screen',
  sound: 'Sound',
  touch: 'Touch',
  camera: 'Camera',
  system: 'Safety and updates',
}

/** Help for phones, by category. */
export const contentProvider = cloudEndpoint(schema, {
  getCategories(asked: Asked) {
    const items = itemsFor(asked)
    const found = categoryNames.filter(category => items.some(item => item.category === category))
    return found.map(category => {
      const ofCategory = items.filter(item => item.category === category)
      return { ...ofCategory[0], items: ofCategory }
    })
  },
  getContent: (asked: Asked) => itemsFor(asked)[0],

  searchItems({ input }: { input: Asked & { searchTerm: string } }) {
    const words = input.searchTerm.toLowerCase().split(/\s+/)
    const items = itemsFor(input).filter(({ title, shortDescription }) =>
      words.every(word => `${title} ${shortDescription}`.toLowerCase().includes(word)),
    )
    return { status: 'OK', ...source(input.deviceAttributes), items }
  },
  getItemContent: ({ input }: { input: Asked }) => ({ status: 'OK', content: itemsFor(input)[0]?.content }),
  getCategoryTree({ input }: { input: Asked }) {
    const wanted = categoryNames.filter(category => !input.category || category === input.category)
    const categories = wanted.map(category => ({
      category,
      title: titles[category],
      subCategories: [],
      items: itemsFor({ ...input, category }),
    }))
    return { status: 'OK', ...source(input.deviceAttributes), categories }
  },
  getProviderMakeModel: ({ input: { deviceAttributes } }: { input: Asked }) => ({
    status: 'OK',
    provider: 'KINTAVO_KMS',
    providerDeviceMake: deviceAttributes.make,
    providerDeviceModel: deviceAttributes.model,
  }),
})
