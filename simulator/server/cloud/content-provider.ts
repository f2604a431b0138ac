/*
 * Serves help articles over GraphQL: by category, by id, by search words or as a tree. One step
 * filters the articles, words them for the asking phone and shapes them as items, and every query
 * for articles builds on its result. The tree has categories of its own, each gathering one or
 * more of those that the articles name. The device never decides which articles are found; its
 * system affects the wording, and its make and model are merely repeated in the answers.
 */
import { articles } from './content/articles.ts'
import { inIphoneWords } from './content/iphone-words.ts'
import { cloudEndpoint } from './endpoint.ts'
import { findByWords } from './find-by-words.ts'

const schema = `
  scalar SearchItemsInput
  scalar GetItemsBySearchInput
  scalar GetItemContentInput
  scalar GetCategoryTreeInput
  scalar GetProviderMakeModelInput

  type Query {
    getCategories(account: [String!]!, deviceAttributes: InputDeviceAttributes!, category: String): [Category!]
    getContent(account: [String!]!, deviceAttributes: InputDeviceAttributes!, category: String, itemId: String): Item
    searchItems(input: SearchItemsInput!): Found
    getItemsBySearch(input: GetItemsBySearchInput!): Found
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
  os?: string
  make?: string
  model?: string
}

/**
 * What a query may narrow its articles by. A category or id that is missing lets all articles
 * through, and if both are given, both must fit.
 */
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
    .map(({ body, isLink, film, ...article }) => {
      // The system is matched in any case of letters, and a device that names none gets the
      // ordinary wording.
      const isIphone = /ios/i.test(deviceAttributes.os ?? '')
      // The body always comes first and a film second. The search relies on this order when it
      // reads the first entry as the text.
      const content = [{ contentType: isLink ? 'LINK' : 'HTML', body: isIphone ? inIphoneWords(body) : body }]
      if (film) content.push({ contentType: 'VIDEO_TAG', body: film })
      // Lists the kinds in the same order as the contents, so a written article with a film gives
      // HTML and VIDEO_TAG.
      const contentType = content.map(each => each.contentType)
      return { ...article, ...source(deviceAttributes), contentType, content }
    })

function find({ searchTerm, ...asked }: Asked & { searchTerm: string }) {
  const items = itemsFor(asked)
  // Matches in title or short description are gathered apart from those in the body, so that they
  // can be placed first in the result.
  const named = findByWords(items, searchTerm, ({ title, shortDescription }) => `${title} ${shortDescription}`)
  // Tags give way to spaces, so that a search does not hit markup and two words parted only by a
  // tag stay two.
  const others = findByWords(items, searchTerm, ({ content }) => String(content[0]?.body).replace(/<[^>]*>/g, ' '))
  // An article found both ways keeps its earlier place and appears once. The Set compares objects
  // by identity, so both searches must run over the same list of items; calling itemsFor for each
  // would let duplicates through.
  return [...new Set([...named, ...others])]
}

/**
 * A Set keeps the order of insertion, so the categories are answered in the order in which the
 * articles first name them.
 */
const categoryNames = [...new Set(articles.map(({ category }) => category))]

/** The categories as the tree has them, with those of the articles in each. */
const tree: Record<string, { title: string; holds: string[] }> = {
  category_getting_started: { title: 'Getting started', holds: ['start'] },
  category_battery: { title: 'Battery and charging', holds: ['battery'] },
  category_connectivity: { title: 'Wi-Fi, Bluetooth and data', holds: ['connectivity'] },
  category_calling_and_contacts: { title: 'Calls and sound', holds: ['calls', 'sound'] },
  category_photos_videos_media: { title: 'Photos and videos', holds: ['camera'] },
  category_backup_and_storage: { title: 'Storage and backup', holds: ['storage'] },
  category_app_management: { title: 'Apps', holds: ['apps'] },
  category_settings: { title: 'Screen', holds: ['display', 'touch'] },
  category_security: { title: 'Safety', holds: ['system'] },
}

/** A category of the tree, or one that articles name. */
const branch = (id: string) => tree[id] ?? { title: id, holds: [id] }

/** Help for phones, by category. */
export const contentProvider = cloudEndpoint(schema, {
  getCategories(asked: Asked) {
    const items = itemsFor(asked)
    // Only categories with an article left after the filters are kept, so the list made for each
    // below has at least one entry.
    const found = categoryNames.filter(category => items.some(item => item.category === category))
    return found.map(category => {
      const ofCategory = items.filter(item => item.category === category)
      // Category and provider fields are the same for all items of the group, so the first one
      // supplies them. Its title and the like are copied as well, but the Category type has no
      // fields for them.
      return { ...ofCategory[0], items: ofCategory }
    })
  },
  // Gives the first match in the order of the articles, and null in the answer if there is none.
  getContent: (asked: Asked) => itemsFor(asked)[0],

  searchItems: ({ input }: { input: Asked & { searchTerm: string } }) => ({
    status: 'OK',
    ...source(input.deviceAttributes),
    items: find(input),
  }),
  // An article that is not found still gives the status OK, just without content.
  getItemContent: ({ input }: { input: Asked }) => ({ status: 'OK', content: itemsFor(input)[0]?.content }),
  getCategoryTree({ input }: { input: Asked }) {
    // A named category gives a tree with that single branch. It may also be an articles' category
    // such as camera, which then serves as its own title and holds itself. In each lookup the held
    // name replaces the category of the input, because articles are filtered by their own names:
    // category_calling_and_contacts gathers calls first, then sound.
    const categories = (input.category ? [input.category] : Object.keys(tree)).map(category => ({
      category,
      title: branch(category).title,
      subCategories: [],
      items: branch(category).holds.flatMap(held => itemsFor({ ...input, category: held })),
    }))
    return { status: 'OK', ...source(input.deviceAttributes), categories }
  },
  // Finds the same items as searchItems but leaves status and provider out, so those fields come
  // back as null.
  getItemsBySearch: ({ input }: { input: Asked & { searchTerm: string } }) => ({ items: find(input) }),
  getProviderMakeModel: ({ input: { deviceAttributes } }: { input: Asked }) => ({
    status: 'OK',
    provider: 'KINTAVO_KMS',
    providerDeviceMake: deviceAttributes.make,
    providerDeviceModel: deviceAttributes.model,
  }),
})
