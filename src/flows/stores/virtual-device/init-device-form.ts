/*
 * Collects the facts of a device in two forms and creates a virtual device from them. The first
 * form can be filled by a device on the HDMI port or by a CSV table, and a product look-up may add
 * more once it is sent. Its facts, keyed by field number, fill in the second form, whose entries
 * override them in the end. Both forms write into their configuration while they are used, so they
 * work on clones. Back in the second form reopens the first, and back in the first ends with an
 * empty result.
 */
import type { EnteredValue, ManualEntry } from '#contracts/trade-in'
import { apiRoot, type Device, DeviceKind } from '#device'
import { DeviceQueryField, EntryControlType, whenAborted } from '#shared'
import { configurationDomainNames, createFlowLogger, loadDomainSubtree } from '../../toolkit/index.ts'
import { hdmiPortMapping } from '../evaluation/connect-hdmi-device.ts'
import {
  buildEntryList,
  createManualEntryInput,
  fillEntryValues,
  type ManualDeviceEntryConfig,
  recordsIn,
  toDeviceInfoFields,
} from './entry-values.ts'
import { readCsv } from './read-csv.ts'
import type { InitDeviceConfig } from './virtual-device-config.ts'
import { log, type VirtualDeviceToolkit } from './virtual-device-flow.ts'

const { log: csvLog } = createFlowLogger('deliveryOptions:utils')

type Fields = Record<number, unknown>

/**
 * Turns a list into a look-up by id. Without a list nothing is required, and the form has no
 * entries.
 */
const required = (fields: (string | number)[] = []) => Object.fromEntries(fields.map(id => [id, true]))

/** Has the clerk enter the device in two forms, the second with all that the first has led to. Back leads from one to the other. */
export async function enterInSteps(
  toolkit: VirtualDeviceToolkit,
  manualEntry: ManualDeviceEntryConfig,
  initDevice: InitDeviceConfig,
): Promise<{ device?: Device; externalInfo?: unknown }> {
  // Cloned once, outside the loop, so the first form still has its values when back leads to it.
  // The second form gets a new clone in each round, so that nothing from an earlier round stays in
  // it.
  const firstForm = structuredClone(manualEntry)
  for (;;) {
    const first = await runInitDeviceEntry(toolkit, firstForm, initDevice)
    if (!first) return {}
    const device = await completeDevice(toolkit, structuredClone(manualEntry), initDevice, first.fields)
    // Without fields the first form was never shown, so there is nothing to go back to and the
    // loop ends even without a device.
    if (device || !first.fields) return { device, externalInfo: first.icecatFeatures }
  }
}

/** The second form, filled in with what is known. */
async function completeDevice(
  { input, on, tx, view, views, action }: VirtualDeviceToolkit,
  form: ManualDeviceEntryConfig,
  initDevice: InitDeviceConfig,
  fields: Fields = {},
): Promise<Device | undefined> {
  const wanted = required(input.virtualDevice.requiredFields)
  // Has to run before the view is created, because the page's input is built from these entries.
  fillEntryValues(form.inputFields, fields)
  // Kept in lower case, for the catalogue's path and for the comparison in buildEntryList.
  let make = String(fields[DeviceQueryField.Make] ?? '').toLowerCase()
  let catalogue: unknown

  const page = view(0, views.ManualEntry, createManualEntryInput(form, tx, wanted))
  page.on('entryAdded', async ({ entryId, entryValue }) => {
    const entry = form.inputFields.find(({ id }) => id === entryId)
    // Stored in the form, since each update sends the whole list again and would otherwise bring
    // back the old value.
    if (entry) entry.strings = { ...entry.strings, value: entryValue }
    if (entryId === 'Make') make = entryValue.toLowerCase()
    if (entryId === 'OS') {
      // The path is system, then make: "Android" and "Acme" load the branch ['android', 'acme'].
      const place = { device: [entryValue.toLowerCase(), make] }
      // If loading fails, the error is logged and the catalogue from before stays in use.
      if (entryValue)
        catalogue = await loadDomainSubtree(configurationDomainNames.devices, place, 1).catch(keep(catalogue))
      // The entry is found by its position, not by its id. Without a catalogue there is nothing to
      // complete from, so it becomes a plain text field.
      const third = form.inputFields[2]
      if (!catalogue && third?.type === EntryControlType.Autocomplete) third.type = EntryControlType.Text
    }
    // The page may have closed while the catalogue was loading.
    page.updateIfShown({ entryList: buildEntryList(form, tx, wanted, catalogue, make) })
  })
  on('back', page.remove, page.signal)
  const { allEntries } = (await action(page)) ?? {}
  page.remove()
  if (!allEntries) return undefined

  const device = apiRoot.api.deviceManager.createDevice(DeviceKind.VirtualDevice)
  const entered = toDeviceInfoFields(withModelCodes(allEntries, catalogue))
  const isHdmi = initDevice.setOsAsHdmi || initDevice.enableHdmiRecognition
  const hasOs = allEntries.some(({ entryId }) => entryId === 'OS')
  // Applies only when the form has no entry for the system, so a system that was asked for is
  // never replaced.
  const os = isHdmi && !hasOs ? { [DeviceQueryField.OS]: 'hdmi' } : {}
  // Later spreads win: the facts of the first form, then the entries of the second, then the
  // system set above.
  await device.api.virtual.setDeviceInfo({ ...fields, ...entered, ...os })
  return device
}

/**
 * Takes the value at the time of the call and returns a handler that logs an error and yields that
 * value.
 */
const keep =
  <Value>(value: Value) =>
  (error: unknown) => {
    log.logError(error)
    return value
  }

/** A model that was chosen by its name goes by its code. */
function withModelCodes(entries: EnteredValue[], catalogue: unknown): EnteredValue[] {
  const models = recordsIn(catalogue)
  return entries.map(entry => {
    if (entry.entryId !== 'Model') return entry
    const found = models.find(({ data }) => (data as { friendlyName?: string })?.friendlyName === entry.entryValue)
    // The identifiers are system, make and model, so the third one is the code.
    const [, , code] = (found?.identifiers as { device?: string[] } | undefined)?.device ?? []
    // selectValue has to go, because toDeviceInfoFields prefers it to entryValue and would store
    // the name. A model without a match stays as entered.
    return code ? { ...entry, entryValue: code, selectValue: undefined } : entry
  })
}

/** The first form. What is plugged into the HDMI port, a table or a catalogue of products may fill it. Back leaves it. */
export async function runInitDeviceEntry(
  { on, tx, view, views, action, signal }: VirtualDeviceToolkit,
  manualEntry: ManualDeviceEntryConfig,
  config: InitDeviceConfig,
): Promise<{ fields?: Fields; icecatFeatures?: unknown } | undefined> {
  const wanted = required(config.requiredFields)
  const title = { title: 'init_virtual_device_title', description: 'init_virtual_device_description' }
  const input = createManualEntryInput({ ...manualEntry, ...title }, tx, wanted)
  // An empty object means that there was nothing to ask, so the second form follows. Undefined, as
  // returned further down, means back.
  if (input.entryList.length === 0) return {}

  const page = view(0, views.ManualEntry, input)
  // These are the configuration's own entries, not the copies in the page's input. What is written
  // here therefore appears with the next show.
  const entries: ManualEntry[] = manualEntry.inputFields
  const show = () => page.updateIfShown({ entryList: buildEntryList(manualEntry, tx, wanted) })
  const write = (id: string, value: string) => {
    const entry = entries.find(each => each.id === id)
    if (entry) entry.strings = { ...entry.strings, value }
  }
  // Ends the recognition with the form or with the flow, whichever comes first.
  const filling = new AbortController()
  const forget = whenAborted(signal, () => filling.abort())
  page.on('entryAdded', ({ entryId, entryValue }) => {
    write(entryId, entryValue)
    show()
  })
  // Only one source fills the form, and recognition comes before the table. Both work in the
  // background, so the clerk can type meanwhile.
  if (config.enableHdmiRecognition) {
    void recognize(filling.signal, facts => {
      fillEntryValues(entries, facts)
      show()
    }).catch(log.logError)
  } else if (config.csvAutoFill?.enabled) {
    const { primaryField, csvColumnsToEntryMapping: columns } = config.csvAutoFill
    void loadTable(config.csvAutoFill).then(rows => {
      page.on('entryAdded', ({ entryId, entryValue }) => {
        // Looks for the row whose primary column equals the entered text. With a row { sku: 'A1',
        // brand: 'acme' } and brand mapped to "Make", entering "A1" writes "acme" there. Mapped
        // columns that the row lacks change nothing.
        const row = entryId === primaryField.entryId && rows.find(each => each[primaryField.csvColName] === entryValue)
        if (!row) return
        for (const [column, id] of Object.entries(columns)) if (column in row) write(id, row[column] ?? '')
        show()
      })
    })
  }
  on('back', page.remove, page.signal)
  const { allEntries } = (await action(page)) ?? {}
  page.remove()
  forget()
  filling.abort()
  if (!allEntries) return undefined
  if (!config.useIceCatApi) return { fields: toDeviceInfoFields(allEntries) }

  const preloader = view(0, views.Preloader, { information: '' })
  const { features, found } = await action(lookUpProduct(allEntries, config.iceCatFeatureMapping))
  preloader.remove()
  // The found values come last, so they replace what was entered for the same field.
  return { fields: toDeviceInfoFields([...allEntries, ...found]), icecatFeatures: features }
}

/** Tells who is plugged into the HDMI port. */
async function recognize(signal: AbortSignal, onDevice: (facts: Fields) => void): Promise<void> {
  const manager = await apiRoot.api.deviceManager.getByMapping(hdmiPortMapping)
  const monitor = manager.getKit(1, false).monitor({ skipRemoteSession: true })
  whenAborted(signal, () => void monitor.callStop())
  const { Make, Model, SerialNumber } = DeviceQueryField
  // A failed query is logged and leaves the form as it is.
  monitor.added(device => void device.query([Make, Model, SerialNumber]).then(onDevice, log.logError))
}

/** The table of known devices. Without it the clerk fills in the form alone. */
async function loadTable(setting: NonNullable<InitDeviceConfig['csvAutoFill']>): Promise<Record<string, string>[]> {
  const { csvUrl, primaryField } = setting
  csvLog('CSV Auto-filling enabled. csvAutoFill=%j', setting)
  // A bad status and a failed request both give an empty text, so the form goes on without a
  // table.
  const text = await fetch(csvUrl).then(
    answer => (answer.ok ? answer.text() : ''),
    () => {
      csvLog('Error fetching csv')
      return ''
    },
  )
  if (!text) csvLog(`CSV from ${csvUrl} is empty!`)
  const rows = readCsv(text)
  if (text && rows.length === 0) csvLog(`CSV from ${csvUrl} exists, but has now rows!`)
  const [first] = rows
  // No row could be found without the primary column, so such a table counts as empty. Only the
  // first row is checked.
  if (!first || primaryField.csvColName in first) return rows
  csvLog(`couldn't find primary column name(s) in first entry ${JSON.stringify(first)}`)
  return []
}

interface ProductFeature {
  Value?: string
  Feature?: { ID?: string | number }
}

/** What the catalogue of products knows of the entered make and model. */
async function lookUpProduct(entries: EnteredValue[], mapping: InitDeviceConfig['iceCatFeatureMapping'] = {}) {
  const entered = (id: string) => entries.find(({ entryId }) => entryId === id)?.entryValue
  const [make, model] = [entered('Make'), entered('Model')]
  const { qorCloud } = apiRoot.api.deviceManager.defaultDevice.api
  // The look-up needs both make and model. Without either, nothing is found.
  const features = make && model ? await qorCloud.getIceCatFeatures(make, model) : undefined
  const records = (Array.isArray(features) ? features : []) as { Features?: ProductFeature[] }[]
  const found = Object.entries(mapping).flatMap(([entryId, id]) => {
    // Ids may be numbers or strings, so they are compared as strings. Features without a value are
    // passed over.
    const values = records.flatMap(({ Features = [] }) =>
      Features.filter(({ Feature, Value }) => Value && String(Feature?.ID) === String(id)).map(({ Value }) => Value),
    )
    const [value] = values
    // The first value counts. "Y" and "N" become the words that toDeviceInfoFields understands,
    // and others, such as "2", stay as they are.
    return value ? [{ entryId, entryValue: { Y: 'Yes', N: 'No' }[value] ?? value }] : []
  })
  return { features, found }
}
