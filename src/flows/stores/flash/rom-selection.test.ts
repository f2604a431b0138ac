import { expect, test } from 'vitest'
import { answer, fakeApis, fakePhone } from '../../toolkit/stage.testing.ts'
import { createRomSelectionHelper, downloadStateOf } from './rom-selection.ts'

const columns = ['deviceModel', 'deviceOs', 'romCarrier', 'fileName', 'fileSize', 'downloadingPercent']
const flash = {
  romsSelection: { actions: [], tableHeader: columns.map(id => ({ id })), errorCodes: { 12: 'unreachable' } },
  icons: {},
  prompts: {},
}
const rom = (osVersion: string) => ({ make: 'Samsung', os: 'android', osVersion, carrier: 'Kintavo' })
const entry = (account: string[], name: string) => ({
  identifiers: { device: ['android', 'samsung', 's22'], account },
  data: { metadata: { [`lrm://file/${name}`]: rom(name) } },
})

async function select(account: string[], entries: object[], resources: object[] = []) {
  fakePhone({ documents: { devices: { friendlyName: 'Galaxy S22' } } })
  const { configuration } = (await import('#device')).apiRoot.api
  fakeApis({
    configuration: { fetchStore: configuration.fetchStore, fetchStoreSubtree: () => answer(entries) },
    host: { getIdentifiers: () => answer({ account }) },
    lrm: { getDownloadPath: async () => 'C:', getResources: () => answer(resources) },
    storage: { getStorageUsageByPath: async () => ({ free: 0, total: 0, used: 0 }) },
  })
  const tx = ((key: string, values?: { fileSize?: string }) => values?.fileSize ?? key) as never
  const { signal } = new AbortController()
  return createRomSelectionHelper(flash as never, tx, { os: 'Android', make: 'Samsung' }, signal)
}

test('a store chooses among the systems of the closest account above it, and sees how each download stands', async () => {
  const entries = [entry(['a'], 'far'), entry(['a', 'b'], 'near'), entry(['a', 'b'], 'broken'), entry(['x'], 'other')]
  const file = { absolutePath: 'C:\\roms\\near.zip', totalSizeInBytes: 2 * 1024 ** 3 }
  const selection = await select(['a', 'b', 'c'], entries, [
    { id: 'near', status: 'READY', lrmStatus: 'Downloading', bytesTransferred: 1024 ** 3, ...file },
    { id: 'broken', status: 'READY', lrmStatus: 'Unknown', downloadStatus: 'Error', errorCode: 12 },
    { id: 'far', status: 'READY' },
  ])
  await selection.ready
  const { body } = selection.getViewInitialInput().table
  expect(body.map(({ cols }) => cols.map(({ value }) => value))).toEqual([
    ['Galaxy S22', 'near', 'Kintavo', 'near.zip', '2.00', 50],
    ['Galaxy S22', 'broken', 'Kintavo', '', '0.00', ''],
  ])
  expect(body[1]).toMatchObject({ rowState: 'error', errorState: { code: 12, description: 'unreachable' } })
  expect(selection.findOffer(String(body[0]?.id))).toMatchObject({ uri: 'lrm://file/near', model: 's22' })
  await expect(select([], entries)).rejects.toThrow('No roms data - missing configuration')
})

test.each([
  ['Unknown', 'Transient Error', 'error'],
  ['Unknown', 'Connecting', 'downloading'],
  ['Unknown', 'Acknowledged', 'completed'],
  ['Unknown', 'Suspended', 'queued'],
  ['Available', 'Error', 'completed'],
  ['Queued', 'Transferring', 'queued'],
])('a file that is %s, and whose transfer is %s, is %s', (lrmStatus, downloadStatus, state) => {
  expect(downloadStateOf({ lrmStatus, downloadStatus })).toBe(state)
})
