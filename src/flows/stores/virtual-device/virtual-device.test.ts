/*
 * Plays a clerk who enters a device on a fake phone with a small catalogue, then checks what the
 * form offered and which facts the device was given. `enter` sets the stage for the form tests and
 * gathers those facts by field number. The lists change some time after an event, so the tests
 * poll for them, and they read the facts only once the flow has its result. The last test calls
 * `readCsv` directly, without a flow.
 */
import { expect, test } from 'vitest'
import { DeviceQueryField } from '#shared'
import { answer, fakeApis, fakePhone, runFlow, testLogger } from '../../toolkit/stage.testing.ts'
import { readCsv } from './read-csv.ts'
import type { VirtualDeviceConfig } from './virtual-device-config.ts'
import { runVirtualDeviceFlow } from './virtual-device-flow.ts'

/**
 * The label is the id itself, so no captions are needed.
 */
const entry = (id: string, type = 'select') => ({ id, type, strings: { label: id } })

/**
 * Without capacities the mapping is empty, which stands for a model whose sizes are not known.
 */
const known = (os: string, make: string, model: string, friendlyName: string, ...capacities: number[]) => ({
  identifiers: { device: [os, make, model] },
  data: { friendlyName, make, subModelMapping: capacities.map(capacityGB => ({ capacityGB })) },
})
/**
 * The last one has a make but no model. The first test expects no `samsung` among the makes, so
 * such an entry must not be offered.
 */
const catalogue = [
  known('android', 'corvane', 'cv-3', 'Three'),
  known('android', 'corvane', 'cv-4', 'Four', 64),
  known('ios', 'apple', 'iphone14', 'iPhone 14'),
  { identifiers: { device: ['android', 'samsung'] }, data: { friendlyName: 'Nothing' } },
]

/**
 * The tab's `kitId` has to equal the `tabId` given to the flow, or it would end before any form is
 * seen. `info` fills up while the flow runs.
 */
function enter(virtualDevice: VirtualDeviceConfig, inputFields: object[]) {
  const manualEntry = { title: 'Which?', inputFields }
  const tabs = [{ kitId: '3', deliveryOptions: { ManualDevice: { manualEntry } } }]
  const info = new Map<number, unknown>()
  const setDeviceInfo = async (facts: object) => {
    for (const [field, value] of Object.entries(facts)) info.set(Number(field), value)
  }
  fakePhone({ documents: { 'flows/retailDockyra': { tabs } } })
  fakeApis({
    configuration: {
      fetchStore: () => answer({ tabs }),
      // Each fetch gets its own copy, so no run can change the catalogue that the tests share.
      fetchStoreSubtree: () => answer(structuredClone(catalogue)),
    },
    deviceManager: { createDevice: () => ({ api: { virtual: { setDeviceInfo } } }) },
  })
  const customer = runFlow(runVirtualDeviceFlow, { virtualDevice, tabId: '3', logger: testLogger().logger })
  return { customer, info }
}

test('each choice narrows the lists after it, and the device has what was chosen', async () => {
  const { customer, info } = enter({ enable: true }, [
    entry('OS'),
    entry('Make'),
    entry('Model'),
    { ...entry('InternalStorageCapacity'), selectValues: ['64', '128'].map(value => ({ value, label: value })) },
  ])
  const form = await customer.sees('ManualEntry')
  // Reads the form's input anew at each call, which is what lets the polls below notice a change.
  const offered = (index: number) => form.input.entryList[index]?.selectValues?.map(({ value }) => value)
  const pick = (entryId: string, entryValue: string) => form.event('entryAdded', { entryId, entryValue })
  // Sends the chosen option along with its text, where `pick` sends the text alone. The lists have
  // to narrow either way.
  const choose = (entryId: string, value: string) =>
    form.event('entryAdded', { entryId, entryValue: value, selectValue: { label: value, value } })

  // Makes are offered before a system is chosen, and `corvane` comes once although it has two
  // models.
  expect(offered(1)).toEqual(['corvane', 'apple'])
  choose('Make', 'apple')
  await expect.poll(() => offered(2)).toEqual(['iphone14'])
  choose('OS', 'android')
  // The make is still `apple`, which has no android model in the catalogue, so nothing is left to
  // offer.
  await expect.poll(() => offered(2)).toEqual([])
  pick('Make', 'corvane')
  await expect.poll(() => offered(2)).toEqual(['cv-3', 'cv-4'])
  // A list that has just been filled again has no model chosen in it.
  expect(form.input.entryList[2]?.strings.value).toBe('')
  pick('Model', 'cv-4')
  // The catalogue knows only 64 for `cv-4`, so the form's own 128 drops out. For `cv-3` it knows
  // none, and both come back.
  await expect.poll(() => offered(3)).toEqual(['64'])
  choose('Model', 'cv-3')
  await expect.poll(() => offered(3)).toEqual(['64', '128'])

  const selectValue = { label: 'Four', value: 'cv-4' }
  // The text of the entry is the label "Four", yet the device must get the value of the option,
  // `cv-4`.
  form.done({ allEntries: [{ entryId: 'Model', entryValue: 'Four', selectValue }] })
  await customer.result
  expect(info.get(DeviceQueryField.Model)).toBe('cv-4')
})

test('a phone has the system of its make where the form does not ask for that', async () => {
  const { customer, info } = enter({ enable: true }, [entry('Make'), entry('Model')])
  const form = await customer.sees('ManualEntry')
  form.event('entryAdded', { entryId: 'Make', entryValue: 'apple' })
  // Waits for the single apple model, so that the make has taken effect before the form is sent.
  await expect.poll(() => form.input.entryList[1]?.selectValues?.length).toBe(1)
  form.done({ allEntries: [{ entryId: 'Make', entryValue: 'apple' }] })
  await customer.result
  expect(info.get(DeviceQueryField.OS)).toBe('ios')
})

test('what is on no cable gets its form filled in from a table', async () => {
  // The comma within the quotes belongs to the maker. Split there, the row would have four cells
  // and the size would land in the wrong column.
  const csv = 'SKU,Maker,Size\n77,"Tarn, Holm",1920 x 1080\n'
  const initDevice = {
    requiredFields: ['StockKeepingUnit', 'Make', 'MaxResolution'],
    setOsAsHdmi: true,
    csvAutoFill: {
      enabled: true,
      csvUrl: `data:text/csv,${encodeURIComponent(csv)}`,
      primaryField: { entryId: 'StockKeepingUnit', csvColName: 'SKU' },
      csvColumnsToEntryMapping: { Maker: 'Make', Size: 'MaxResolution' },
    },
  }
  const fields = ['StockKeepingUnit', 'Make', 'MaxResolution'].map(id => entry(id, 'text'))
  const { customer, info } = enter({ enable: true, requiredFields: ['Make', 'MaxResolution'], initDevice }, fields)
  const form = await customer.sees('ManualEntry')
  const value = (index: number) => form.input.entryList[index]?.strings.value
  // Sends the number again at each try, so the test does not depend on the table being there for
  // the first one.
  await expect
    .poll(() => {
      form.event('entryAdded', { entryId: 'StockKeepingUnit', entryValue: '77' })
      return value(1)
    })
    .toBe('Tarn, Holm')
  const allEntries = ['77', 'Tarn, Holm', '1920 x 1080'].map((entryValue, index) => ({
    entryId: fields[index]?.id ?? '',
    entryValue,
  }))
  form.done({ allEntries })

  // The second form asks for the journey's two fields only and starts with the values from the
  // first.
  const second = await customer.sees('ManualEntry')
  expect(second.input.entryList.map(({ strings }) => strings.value)).toEqual(['Tarn, Holm', '1920 x 1080'])
  customer.notify('back')
  // Back opens the first form anew, with all three values kept.
  const again = await customer.sees('ManualEntry')
  expect(again.input.entryList.map(({ strings }) => strings.value)).toEqual(['77', 'Tarn, Holm', '1920 x 1080'])
  again.done({ allEntries })
  const complete = await customer.sees('ManualEntry')
  // Leaves out the stock number, which the second form does not ask for.
  complete.done({ allEntries: allEntries.slice(1) })
  await customer.result
  // The text "1920 x 1080" has become two numbers.
  expect(info.get(DeviceQueryField.MaximumResolution)).toEqual({ width: 1920, height: 1080 })
  // No field asks for the system; it follows from `setOsAsHdmi`.
  expect(info.get(DeviceQueryField.OS)).toBe('hdmi')
})

test('Back from the lists enters no device', async () => {
  const { customer } = enter({ enable: true }, [entry('OS')])
  await customer.sees('ManualEntry')
  customer.notify('back')
  expect(await customer.result).toEqual({})
})

// The samples cover both kinds of line break, doubled quotes, a break inside a cell and an empty
// last cell. A line break at the end adds no row, and an empty text gives none at all.
test.each([
  ['a,b\r\n1,"x ""y"""\r\n', [{ a: '1', b: 'x "y"' }]],
  ['a,b\n"two\nlines",\n', [{ a: 'two\nlines', b: '' }]],
  ['', []],
])('reads %j', (text, rows) => {
  expect(readCsv(text)).toEqual(rows)
})
