import { expect, test, vi } from 'vitest'
import { deferred } from '#shared'
import {
  answer,
  fakeApis,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { exploreDeviceContentFlow } from './explore-flow.ts'

const item = (itemId: string, title: string) => ({ itemId, title, shortDescription: '', contentType: ['HTML'] })
const inner = { category: 'charging', title: 'Charging', items: [item('b2', 'Power banks')] }
const battery = {
  category: 'category_battery',
  title: 'Battery',
  subCategories: [inner],
  items: [item('b1', 'Save power')],
}
const html = [{ contentType: 'HTML', body: '<p>Dim it</p>' }]

interface Service {
  tree?: () => Promise<object>
  content?: () => Promise<object>
  search?: (input: { searchTerm: string }) => Promise<object>
}

async function openGuides({ tree, content, search }: Service, own: object = {}, remembers = {}, documents = {}) {
  const opened: unknown[] = []
  const control = { execute: (_: string, code: string, params: object) => answer(opened.push({ code, ...params })) }
  const device = testDevice({ Make: 'Aldermoor', Model: 'AM 7', OS: 'android' }, { device: { control } } as never)
  fakePhone({ device, remembers, documents })
  fakeApis({
    qorCloud: {
      contentProvider: {
        getCategoryTreeWithSubItems: tree ?? (async () => ({ status: 'OK', categories: [battery] })),
        getItemContent: content ?? (async () => ({ status: 'OK', content: html })),
        searchItems: search ?? (async () => ({ status: 'OK', items: [] })),
        getProviderMakeModel: async () => ({
          status: 'OK',
          providerDeviceMake: 'Aldermoor',
          providerDeviceModel: 'AM 7',
        }),
      },
    },
  } as never)
  const customer = runFlow(exploreDeviceContentFlow, await journeyInput({ device, ...own }))
  return { ...customer, opened, remembers }
}

test('Back closes one page at a time: a video, its article, the category, the guides', async () => {
  const content = [...html, { contentType: 'VIDEO_TAG', body: 'https://films.example/1' }]
  const customer = await openGuides({ content: async () => ({ status: 'OK', content }) })
  const guides = await customer.sees('Tutorials')
  expect(guides.input.categories.map(({ id }) => id)).toEqual(['custom_category_troubleshooting', 'category_battery'])
  guides.event('showAllItemsInCategory', { categoryId: 'category_battery' })
  const category = await customer.sees('Category')
  category.event('articleSelected', { articleId: 'b1' })
  const article = await customer.sees('SwipeContentView')
  expect(article.input).toMatchObject({ strings: { title: 'Save power', body: '<p>Dim it</p>' } })
  article.event('action', { id: '@@videoContent', type: 'video' })
  expect((await customer.sees('VideoPlayer')).input.videoUrl).toBe('https://films.example/1')
  for (const pages of [['Tutorials', 'Category', 'SwipeContentView'], ['Tutorials', 'Category'], ['Tutorials']]) {
    customer.notify('back')
    await expect.poll(customer.shows).toEqual(pages)
  }
  customer.notify('back')
  expect(await customer.result).toEqual({})
})

test('offline, the guides seen before are there; one that does not open can be tried again', async () => {
  let isOnline = false
  const customer = await openGuides(
    {
      tree: async () => ({ status: 'SERVER_ERROR' }),
      content: async () => (isOnline ? { status: 'OK', content: html } : { status: 'SERVER_ERROR' }),
      search: async () => ({ status: 'SERVER_ERROR' }),
    },
    {},
    { categories: [battery] },
  )
  const guides = await customer.sees('Tutorials')
  expect(guides.input.categories).toHaveLength(2)
  expect(customer.remembers).toEqual({ categories: [battery] })
  guides.event('showSearchOption', { show: true })
  guides.event('searchTerm', { searchTerm: 'lost' })
  await expect.poll(() => guides.input.searchTerm).toBe('lost')
  expect(guides.input.search.noResults, 'a failure is no empty result').toMatch(/couldn't search/)
  guides.event('searchTerm', { searchTerm: 'power' })
  await expect.poll(() => guides.input.searchedContent).toMatchObject([{ itemId: 'b1' }, { itemId: 'b2' }])
  guides.event('articleSelected', { articleId: 'b1', articleTitle: 'Save power' })
  const notice = await customer.sees('PromptError')
  expect(notice.input).toMatchObject({ description: expect.stringMatching(/not_loaded|couldn't load/) })
  isOnline = true
  notice.done({ optionSelected: 'retry' })
  await customer.sees('SwipeContentView')
})

test('whoever has never seen the guides learns that they could not be loaded, and may try again', async () => {
  const tree = vi.fn(async (): Promise<object> => ({ status: 'SERVER_ERROR' }))
  const customer = await openGuides({ tree })
  const notice = await customer.sees('PromptError')
  tree.mockResolvedValue({ status: 'OK', categories: [battery] })
  notice.done({ optionSelected: 'retry' })
  const guides = await customer.sees('Tutorials')
  expect(guides.input.categories).toHaveLength(2)
  expect(customer.remembers).toEqual({ categories: [battery] })
})

test('only what the customer looks for now is shown as found', async () => {
  const answers = { wi: deferred<object>(), wifi: deferred<object>() }
  const customer = await openGuides({ search: ({ searchTerm }) => answers[searchTerm as 'wi'].promise })
  const guides = await customer.sees('Tutorials')
  guides.event('showSearchOption', { show: true })
  guides.event('searchTerm', { searchTerm: 'wi' })
  guides.event('searchTerm', { searchTerm: 'wifi' })
  answers.wifi.resolve({ status: 'OK', items: [item('w', 'Wi-Fi')] })
  await expect.poll(() => guides.input.searchedContent).toMatchObject([{ itemId: 'w' }])
  answers.wi.resolve({ status: 'OK', items: [] })
  await new Promise(resolve => setTimeout(resolve, 10))
  expect(guides.input).toMatchObject({ searchTerm: 'wifi', searchedContent: [{ itemId: 'w' }] })
  customer.notify('back')
  await expect.poll(() => guides.input.search.isSearchShown).toBe(false)
})

test("a carrier's page opens for this very phone", async () => {
  const customer = await openGuides({})
  const guides = await customer.sees('Tutorials')
  guides.event('articleSelected', { articleId: 'link_wifi' })
  await expect.poll(() => customer.opened).toHaveLength(1)
  // Without a language, a caption is its key.
  expect(customer.opened).toMatchObject([{ code: 'browserLinking' }])
})

test('an article that the app opens with offers the guides for what it is about, and is rated', async () => {
  const guidance = {
    guides: [{ id: 'TurnOnWifi' }, { id: 'dimScreen' }],
    articlesGuideMapping: [{ articleTitle: 'SAVE power', guideIds: ['TurnOnWifi', 'dimScreen', 'forAnotherPhone'] }],
    prompts: { guidanceMultiSelectPrompt: { title: 'Which one?' } },
  }
  const { logger, records } = testLogger()
  const customer = await openGuides({}, { topicId: 'b1', logger }, {}, { guidance })
  const article = await customer.sees('SwipeContentView')
  article.event('rating', { pageId: 'b1', givenRate: 4 })
  article.event('feedback', { pageId: 'b1', feedback: 'It helped', action: 'submit' })
  expect(records.slice(-2)).toMatchObject([
    { type: 'app_rating', data: { pageId: 'b1', ratedStars: 4 } },
    { type: 'app_rating_feedback', data: { feedback: 'It helped' } },
  ])
  expect(article.input.availableActions).toMatchObject([{ id: '@@guideContent' }])
  article.event('action', { id: '@@guideContent', type: 'guidance' })
  const question = await customer.sees('PromptList')
  expect(question.input).toMatchObject({ title: 'Which one?', options: [{ caption: 'Turn On Wifi' }, {}] })
  // Back closes the question alone.
  customer.notify('back')
  await expect.poll(customer.shows).toEqual(['Preloader', 'SwipeContentView'])
  customer.notify('back')
  expect(await customer.result).toEqual({})
})
