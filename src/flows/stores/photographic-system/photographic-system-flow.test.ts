import { strFromU8, unzipSync } from 'fflate'
import { expect, test, vi } from 'vitest'
import type { TableViewView } from '#contracts/cards'
import { ActionState } from '#shared'
import { fakeApis, fakePhone, journeyInput, runFlow } from '../../toolkit/stage.testing.ts'
import { photographicSystemFlow } from './photographic-system-flow.ts'

const imei = '490154203237518'
const columns = ['images', 'date'].map(key => ({ key }))
const documents = {
  'flows/photographicSystem': {
    profileId: 'p1',
    table: { columns, actions: [{ id: 'download', state: ActionState.Enabled }] },
    strings: {
      english: {
        download_folder_name_format: '${process}$ ${date}$',
        download_files_name_format: '${side}$ ${date}$.${extension}$',
        download_zip_file_name_format: '${imei}$.zip',
      },
    },
  },
  'flows/shared/webShare': { prompts: [{ type: 'identifierInputPrompt', options: [{ id: 'dismiss' }] }] },
}

const photo = (day: number, url: string, tags: Record<string, string>, key = '') => ({
  key,
  url: `https://photos.example/${url}`,
  date: `2026-03-0${day}T10:20:00`,
  tags: Object.entries(tags).map(([key, value]) => ({ key, value })),
})

async function findPhotos(items: object[]) {
  fakePhone({ documents })
  const listItemsWithoutURL = vi.fn().mockResolvedValueOnce({ status: 'SERVER_ERROR' })
  listItemsWithoutURL.mockResolvedValue({ status: 'OK', items })
  fakeApis({ qorCloud: { cloudStorage: { listItemsWithoutURL } } })
  const inEnglish: typeof photographicSystemFlow = toolkit => {
    toolkit.language('english')
    return photographicSystemFlow(toolkit)
  }
  const clerk = runFlow(inEnglish, await journeyInput({}))
  const question = await clerk.sees('TextInputPrompt')
  question.event('dataInput', { input: imei, optionId: 'continue' })
  ;(await clerk.sees('Prompt')).done({ optionSelected: 'abort' })
  await vi.waitFor(() => expect(clerk.shows()).not.toContain('Prompt'))
  question.event('dataInput', { input: imei, optionId: 'continue' })
  const table = await clerk.sees('TableView')
  expect(listItemsWithoutURL).toHaveBeenLastCalledWith({ searchParameters: { prefix: imei, profileId: 'p1' } })
  return { clerk, table, rows: () => (table.input as TableViewView['input']).table.rows }
}

test("a clerk finds a phone's photos by session, although the first search fails, and saves some of them", async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { clerk, table, rows } = await findPhotos([
    photo(1, 'old.png', {}, `${imei}_7_left.v2.png`),
    photo(3, 'b.jpg?size=1.5', { side: 'front', sessionid: 's2', process: '../../Repair' }),
    photo(2, 'c', { side: 'back', sessionid: 's2' }),
    photo(2, 'a.jpg', { side: 'Front', sessionid: 's2' }),
    photo(2, 'gone.jpg', { side: 'top', sessionid: 's2' }),
  ])
  expect(rows()?.map(row => [row.id, ...Object.keys(row)])).toEqual([
    ['s2', 'id', 'checkbox', 'images', 'date'],
    ['', 'id', 'checkbox', 'images', 'date'],
  ])
  expect(rows()).toMatchObject([
    {
      date: { value: '3 Mar 2026, 10:20' },
      images: { value: ['back', 'front', 'Front', 'top'].map(caption => ({ caption })) },
    },
    { images: { value: [{ caption: 'left' }] } },
  ])

  const fetched = vi.fn(async (url: string) => new Response(url, { status: url.includes('gone') ? 404 : 200 }))
  vi.stubGlobal('fetch', fetched)
  const downloads: TableViewView['input']['download'][] = []
  table.event('action', { type: 'download', sessionIds: ['s2'] })
  await vi.waitFor(
    () => {
      const { download } = table.input as TableViewView['input']
      if (download) downloads.push(download)
      expect(downloads).toHaveLength(1)
    },
    { interval: 0 },
  )
  expect(downloads[0]?.fileName).toBe(`${imei}.zip`)
  const files = unzipSync(Buffer.from(downloads[0]?.base64 ?? '', 'base64'))
  expect(Object.fromEntries(Object.entries(files).map(([name, bytes]) => [name, strFromU8(bytes)]))).toEqual({
    '-..-Repair 03-03-2026 10-20/': '',
    '-..-Repair 03-03-2026 10-20/back 03-03-2026 10-20': 'https://photos.example/c',
    '-..-Repair 03-03-2026 10-20/front 03-03-2026 10-20.jpg': 'https://photos.example/b.jpg?size=1.5',
    '-..-Repair 03-03-2026 10-20/Front 03-03-2026 10-20 (2).jpg': 'https://photos.example/a.jpg',
  })
  await vi.waitFor(() =>
    expect(table.input).toMatchObject({ download: null, actions: [{ state: ActionState.Enabled }] }),
  )

  const notice = await clerk.sees('Prompt')
  expect(notice.input.description).toMatch(/: [^,]*top 03.03.2026 10:20.jpg$/)
  notice.done({ optionSelected: 'close' })

  clerk.notify('back', undefined)
  const again = await clerk.sees('TextInputPrompt')
  again.event('dataInput', { input: '', optionId: 'dismiss' })
  expect(await clerk.result).toEqual({ exitCode: 'Done' })
})
