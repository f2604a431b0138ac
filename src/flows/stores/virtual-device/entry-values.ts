/*
 * Translates between the texts of a form and the numbered fields of a device, and prepares the
 * form's entries for the view. Entered texts become facts through toDeviceInfoFields. Known facts
 * go the other way through fillEntryValues, which writes into the given entries. buildEntryList
 * then makes translated copies of these, so values must be filled in before the list is built. The
 * names of models come from a part of the catalogue, whose shape recordsIn evens out.
 */
import type { Sent } from '#contracts'
import type { EnteredValue, ManualEntry, ManualEntryView, SelectValue } from '#contracts/trade-in'
import type { Translate } from '#engine'
import { DeviceQueryField, EntryControlType, isRecord } from '#shared'
import type { TabDeliveryOptions } from '../retail-document.ts'

export type ManualDeviceEntryConfig = NonNullable<TabDeliveryOptions['ManualDevice']>['manualEntry']

type FormInput = Sent<ManualEntryView['input']> & { entryList: Sent<ManualEntry>[] }

/**
 * These are booleans on the device but "Yes" and "No" in the form.
 */
const yesOrNo = [
  DeviceQueryField.IsWiFiCompatible,
  DeviceQueryField.IsEthernetCompatible,
  DeviceQueryField.IsHotspotCompatible,
]

/** The field of a device that an entry of the form is for. */
export function fieldOf(entryId: string): DeviceQueryField | undefined {
  // The one id that differs from the name of its field. An id without a field gives undefined,
  // which callers must expect.
  if (entryId === 'MaxResolution') return DeviceQueryField.MaximumResolution
  return DeviceQueryField[entryId as keyof typeof DeviceQueryField]
}

function toDeviceValue(field: DeviceQueryField, text: string): unknown {
  // "No" and an empty text give false, any other text true.
  if (yesOrNo.includes(field)) return text === 'No' ? false : Boolean(text)
  if (field === DeviceQueryField.NumberOfHDMIPorts) return Number(text)
  if (field !== DeviceQueryField.MaximumResolution) return text
  // "1920 x 1080" becomes { width: 1920, height: 1080 }. The blanks around the x are part of the
  // separator, just as toEntryText writes it.
  const [width, height] = text.split(' x ').map(Number)
  return { width, height }
}

/**
 * The counterpart of toDeviceValue. Any record is taken for a resolution, and null or undefined
 * become an empty text.
 */
function toEntryText(value: unknown): string {
  if (typeof value === 'boolean') return value ? 'Yes' : 'No'
  return isRecord(value) ? `${value.width} x ${value.height}` : String(value ?? '')
}

/** What was entered, as facts of a device. */
export function toDeviceInfoFields(entries: EnteredValue[]): Record<number, unknown> {
  return Object.fromEntries(
    entries.flatMap(({ entryId, entryValue, selectValue }) => {
      const field = fieldOf(entryId)
      // Compared with undefined, so that a field with the number 0 would not be lost. If two
      // entries are for one field, the later one wins.
      return field === undefined ? [] : [[field, toDeviceValue(field, selectValue?.value ?? entryValue)]]
    }),
  )
}

/** Writes what is known of a device into the form. A list gets what it lacks. */
export function fillEntryValues(entries: ManualEntry[], values: Record<number, unknown>): void {
  for (const [number, value] of Object.entries(values)) {
    const text = toEntryText(value)
    // Object keys are strings, so the number has to be converted back before it can match. Facts
    // without an entry are skipped.
    const entry = entries.find(({ id }) => fieldOf(id) === Number(number))
    if (!entry) continue
    let shown = text
    if (entry.type === EntryControlType.Select) {
      // Case is ignored, and the spelling of the list is what gets shown: the fact "BLACK" selects
      // a listed "Black". An unknown text is added to the list, as a select could not show it
      // otherwise.
      const known = entry.selectValues?.find(each => each.value.toLowerCase() === text.toLowerCase())
      if (!known) entry.selectValues = [...(entry.selectValues ?? []), { label: text, value: text }]
      shown = known?.value ?? text
    } else if (entry.type === EntryControlType.Question) {
      // Works for booleans as well, since true has already become "Yes" here.
      entry.options = entry.options?.map(option => ({ ...option, defaultSelected: option.result === text }))
    }
    entry.strings = { ...entry.strings, value: shown }
  }
}

export function createManualEntryInput(
  config: ManualDeviceEntryConfig,
  tx: Translate,
  required: Record<string, boolean>,
): FormInput {
  const { buttonContinueCaption = '', title = '', description = '' } = config
  return {
    continueButtonCaption: tx(buttonContinueCaption),
    strings: { title: tx(title), description: tx(description) },
    entryList: buildEntryList(config, tx, required),
  }
}

/** The form's entries. The models to choose from are those that the catalogue has of the make. */
export function buildEntryList(
  { inputFields }: ManualDeviceEntryConfig,
  tx: Translate,
  required: Record<string, boolean>,
  catalogue?: unknown,
  make = '',
): Sent<ManualEntry>[] {
  const text = (key: string | undefined) => (key ? tx(key) : '')
  // The order of the configuration is kept, and entries that are not required are left out.
  return inputFields
    .filter(({ id }) => required[id])
    .map(field => {
      const { strings = {}, error, type, id } = field
      // Labels and hints are keys to translate, but the value is data and passes unchanged. The
      // autocomplete for "Model" takes its choices from the catalogue and has none until that is
      // loaded. Other lists use the configured choices with translated labels.
      return {
        ...field,
        ...(error && { error: { ...error, label: text(error.label), helperText: text(error.helperText) } }),
        strings: {
          label: text(strings.label),
          helperText: text(strings.helperText),
          defaultValue: text(strings.defaultValue),
          placeholder: text(strings.placeholder),
          errorMessage: text(strings.errorMessage),
          value: strings.value,
        },
        ...(type === EntryControlType.Autocomplete && id === 'Model'
          ? { selectValues: modelNames(catalogue, make) }
          : (type === EntryControlType.Select || type === EntryControlType.Autocomplete) && {
              selectValues: field.selectValues?.map(value => ({ ...value, label: tx(value.label) })) ?? [],
            }),
      } as Sent<ManualEntry>
    })
}

/** The devices in a part of the catalogue, in whichever form that comes. */
export function recordsIn(catalogue: unknown): Record<string, unknown>[] {
  const [first] = Array.isArray(catalogue) ? catalogue : []
  const data = isRecord(first) ? first.data : undefined
  // Three shapes are accepted: a list of entries whose data has a make, a list whose first element
  // holds the entries in data, and an object that holds them in data. Anything else counts as
  // empty.
  const list = isRecord(data) && data.make ? catalogue : (data ?? (isRecord(catalogue) ? catalogue.data : undefined))
  return Array.isArray(list) ? list.filter(isRecord) : []
}

function modelNames(catalogue: unknown, make: string): SelectValue[] {
  const names = recordsIn(catalogue).flatMap(entry => {
    const data = isRecord(entry.data) ? entry.data : {}
    // The caller must pass the make in lower case, since only the catalogue's side is converted
    // here. An empty make lets all entries through.
    const isOfMake = !make || String(data.make ?? '').toLowerCase() === make
    return isOfMake && data.friendlyName ? [String(data.friendlyName)] : []
  })
  // A name that differs from another only by a final dot is dropped: of "X1" and "X1." the first
  // stays, while "X1." alone is kept.
  return names
    .filter(name => !(name.endsWith('.') && names.includes(name.slice(0, -1))))
    .map(name => ({ value: name, label: name }))
}
