import { cloudEndpoint } from './endpoint.ts'

const schema = `
  type Query {
    getCategories(account: [String!]!, deviceAttributes: InputDeviceAttributes!, category: String): [Category!]
    getContent(account: [String!]!, deviceAttributes: InputDeviceAttributes!, category: String, itemId: String): Item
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
  }
  type Content { contentType: String body: String }
`

const articles = [
  {
    itemId: 'battery-1',
    category: 'battery',
    title: 'Make your battery last longer',
    shortDescription: 'Small changes that add hours to your day.',
    body: '<p>Lower the brightness of your screen, and let apps that you rarely use sleep.</p>',
  },
  {
    itemId: 'battery-2',
    category: 'battery',
    title: 'Charge your phone with care',
    shortDescription: 'What keeps a battery healthy over the years.',
    body: '<p>Keep your phone between 20% and 80%, and away from heat while it charges.</p>',
  },
  {
    itemId: 'connectivity-1',
    category: 'connectivity',
    title: 'Share your connection',
    shortDescription: 'Turn your phone into a Wi-Fi hotspot.',
    body: '<p>Open <b>Settings</b>, choose <b>Hotspot</b> and turn it on.</p>',
  },
]

interface Asked {
  deviceAttributes: { make?: string; model?: string }
  category?: string
  itemId?: string
}

const itemsFor = ({ deviceAttributes: { make, model }, category, itemId }: Asked) =>
  articles
    .filter(article => (!category || article.category === category) && (!itemId || article.itemId === itemId))
    .map(({ body, ...article }) => ({
      ...article,
      contentProvider: 'KINTAVO_KMS',
      providerDeviceIdentifier: `${make}/${model}`,
      content: [{ contentType: 'HTML', body }],
    }))

/** Help for phones, by category. */
export const contentProvider = cloudEndpoint(schema, {
  getCategories(asked: Asked) {
    const items = itemsFor(asked)
    return [...new Set(items.map(({ category }) => category))].map(category => {
      const ofCategory = items.filter(item => item.category === category)
      return { ...ofCategory[0], items: ofCategory }
    })
  },
  getContent: (asked: Asked) => itemsFor(asked)[0],
})
