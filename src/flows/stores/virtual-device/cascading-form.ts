/*
 * Offers linked lists of systems, makes and models, and creates a virtual device from what is
 * chosen in them. The helper builds one tree of known models, cut down for a repair or a trade-in,
 * and reads the lists from it. A change on the page is first checked against the tree, then turned
 * into a new selection, from which the whole entry list is built again. The selection is kept in
 * enterByLists and handed to the helper's methods, which store nothing themselves.
 */
import type { Sent } from '#contracts'
import type { EnteredValue, ManualEntry, SelectValue } from '#contracts/trade-in'
import { apiRoot, type Device, DeviceKind } from '#device'
import type { Translate } from '#engine'
import { DeviceQueryField } from '#shared'
import { configurationDomainNames, loadDomainConfiguration, loadDomainSubtree, readOr } from '../../toolkit/index.ts'
import { fieldOf, type ManualDeviceEntryConfig, toDeviceInfoFields } from './entry-values.ts'
import { buildModelTree, restrictModelTree } from './model-tree.ts'
import type { VirtualDeviceConfig } from './virtual-device-config.ts'
import { log, type VirtualDeviceToolkit } from './virtual-device-flow.ts'

/** What has been chosen so far. */
interface Selection {
  os?: string
  make?: string
  model?: string
}

interface Change {
  entryId: string
  entryValue: string
  selectValue?: SelectValue | null | undefined
}

/** Plain lists tell the value alone. */
const chosenIn = ({ entryValue, selectValue }: Change) => selectValue?.value ?? entryValue

export type VirtualDeviceHelper = Awaited<ReturnType<typeof createVirtualDeviceHelper>>

/** Lists of systems, makes and models, where each choice narrows the next list. */
export async function createVirtualDeviceHelper(
  { requiredFields, domain, options = {} }: VirtualDeviceConfig,
  manualEntry: ManualDeviceEntryConfig,
  { tx }: { tx: Translate },
) {
  // A repair domain without a hierarchy does not count, so the tree then stays whole.
  const isRepair = domain?.name === 'repair' && domain.hierarchy
  // The three sources load side by side. If the catalogue or the repair list rejects, so does the
  // helper. The trade-in document has undefined to fall back on, which leaves the tree
  // unrestricted.
  const [catalogue, repairList, tradeIn] = await Promise.all([
    loadDomainSubtree(configurationDomainNames.devices, { device: [] }, 10),
    isRepair ? loadDomainSubtree('repair', domain.hierarchy ?? {}, domain.depth ?? 10) : undefined,
    domain?.name === 'tradeIn' ? readOr(undefined, () => loadDomainConfiguration('tradeIn')) : undefined,
  ])
  const tree = restrictModelTree(buildModelTree(catalogue, options), repairList, tradeIn)
  // A required field may be given by the entry's id or by its number in DeviceQueryField. An id
  // that names no field is looked up as -1. Without requiredFields all entries stay.
  const fields = manualEntry.inputFields.filter(
    ({ id }) => !requiredFields || requiredFields.includes(id) || requiredFields.includes(fieldOf(id) ?? -1),
  )
  const toItems = (names: string[]) => names.map(value => ({ label: String(tx(value)), value }))

  const helper = {
    os: (): SelectValue[] => toItems(Object.keys(tree)),

    makes(os?: string): SelectValue[] {
      if (os) return toItems(Object.keys(tree[os] ?? {}))
      // Before a system is chosen, the makes of all systems are offered in one list, unless
      // forceOS demands the system first.
      return options.forceOS ? [] : toItems(Object.values(tree).flatMap(makes => Object.keys(makes)))
    },

    models(os?: string, make?: string): SelectValue[] {
      // A missing or unknown system or make leads to an empty list, not to an error.
      const models = (os && make && tree[os]?.[make]) || {}
      return Object.entries(models).map(([value, { friendlyName }]) => ({
        label: manualEntry.mergeLabelAndValue ? `${value.toUpperCase()} (${friendlyName})` : friendlyName,
        value,
      }))
    },

    getSelectValues(id: string, os?: string, make?: string): SelectValue[] {
      const lists: Record<string, () => SelectValue[]> = {
        os: helper.os,
        make: () => helper.makes(os),
        model: () => helper.models(os, make),
      }
      // Ids are compared in lower case, so "Make" and "make" get the same list. Any other id gets
      // an empty one.
      return lists[id.toLowerCase()]?.() ?? []
    },

    /** What the document offers for a field. A phone has only the storage that its model comes with. */
    configuredValues({ id, selectValues = [] }: ManualEntry, { os, make, model }: Selection): SelectValue[] {
      if (fieldOf(id) !== DeviceQueryField.InternalStorageCapacity) return selectValues
      const capacities = (os && make && model && tree[os]?.[make]?.[model]?.capacities) || []
      // With capacities of 64 and 128, the choices "64", "128" and "256" shrink to the first two.
      // If none fits, or the model is not chosen yet, all stay, so that the field can still be
      // answered.
      const fitting = selectValues.filter(({ value }) => capacities.includes(Number(value)))
      return fitting.length > 0 ? fitting : selectValues
    },

    getStrings({ id, strings = {} }: ManualEntry, selection: Selection) {
      // The selection has only lower-case keys for system, make and model. Other fields therefore
      // get undefined, not an empty text.
      const name = id.toLowerCase()
      // What is open again is empty, also where the view still has it.
      const value = selection[name as keyof Selection] ?? (['os', 'make', 'model'].includes(name) ? '' : undefined)
      log.log('value passed to view %j - %j', id, value)
      return { helperText: tx(strings.helperText ?? ''), label: tx(strings.label ?? ''), value }
    },

    getEntryList(selection: Selection): Sent<ManualEntry>[] {
      // The forced system narrows the lists even when nothing is chosen. The selection itself is
      // not changed by it.
      const os = options.provider?.forceAndroidOs ? 'android' : selection.os
      // Choices from the document come before those from the tree. An empty list counts as none.
      return fields.map(({ error, ...field }) => ({
        ...field,
        error: { label: tx(error?.label ?? ''), helperText: tx(error?.helperText ?? '') },
        strings: helper.getStrings(field, selection),
        selectValues: field.selectValues?.length
          ? helper.configuredValues(field, { ...selection, os }).map(each => ({ ...each, label: tx(each.label) }))
          : helper.getSelectValues(field.id, os, selection.make),
      })) as Sent<ManualEntry>[]
    },

    getInitialInput() {
      const { buttonContinueCaption = '', title = '', description = '' } = manualEntry
      return {
        continueButtonCaption: tx(buttonContinueCaption),
        strings: { title: tx(title), description: tx(description) },
        entryList: helper.getEntryList({}),
      }
    },

    /** What is chosen after this change: whatever hangs on what was changed is open again. */
    buildSelection(change: Change, selection: Selection): Selection {
      const value = chosenIn(change)
      const { os, make } = selection
      switch (change.entryId.toLowerCase()) {
        case 'os':
          // The same system again keeps make and model. Another one drops both, and an emptied one
          // leaves nothing chosen.
          return value && value === os ? selection : { ...(value && { os: value }) }
        case 'make': {
          // A form without a system field still needs one to find the models, so the make decides:
          // "apple" gives "ios", anything else "android". A system that is already chosen stays.
          const system = os ?? (value === 'apple' ? 'ios' : 'android')
          // The model is always dropped here: { os: 'android', make: 'a', model: 'b' } and the
          // make "c" give { os: 'android', make: 'c' }.
          return value ? { os: system, make: value } : { ...(os && { os }) }
        }
        case 'model':
          return value ? { ...selection, model: value } : { ...(os && { os }), ...(make && { make }) }
        default:
          return selection
      }
    },

    valueExist(change: Change, { os, make }: Selection): boolean {
      // Checked against the selection as it was before the change. An empty value passes, because
      // it is how a choice is cleared.
      const value = chosenIn(change)
      if (!value) return true
      switch (change.entryId.toLowerCase()) {
        case 'os':
          return value in tree
        case 'make':
          return os ? value in (tree[os] ?? {}) : Object.values(tree).some(makes => value in makes)
        case 'model':
          // A model can only be confirmed once both system and make are known.
          return Boolean(os && make && tree[os]?.[make]?.[value])
        default:
          // Entries other than these three never touch the selection, so they cause no update of
          // the page either.
          return false
      }
    },

    /** Not every form asks for the system, which the make tells as well. */
    createVirtualDevice(entries: EnteredValue[], { os }: Selection): Device {
      const device = apiRoot.api.deviceManager.createDevice(DeviceKind.VirtualDevice)
      // The entries are spread last, so a system entered in the form wins over the one in the
      // selection.
      void device.api.virtual.setDeviceInfo({
        ...(os && { [DeviceQueryField.OS]: os }),
        ...toDeviceInfoFields(entries),
      })
      return device
    },
  }
  return helper
}

/** Has the clerk choose the device from lists. */
export async function enterByLists(
  toolkit: VirtualDeviceToolkit,
  manualEntry: ManualDeviceEntryConfig,
): Promise<{ device?: Device; entries: EnteredValue[] }> {
  const { input, on, view, views, action } = toolkit
  const helper = await action(createVirtualDeviceHelper(input.virtualDevice, manualEntry, toolkit))
  const page = view(0, views.ManualEntry, helper.getInitialInput())
  let selection: Selection = {}
  page.on('entryAdded', change => {
    log.log('selected data: %j', change)
    // A value that the tree lacks, such as a half-typed name, leaves selection and page as they
    // were.
    if (!helper.valueExist(change, selection)) return
    selection = helper.buildSelection(change, selection)
    page.update({ entryList: helper.getEntryList(selection) })
  })
  on('back', page.remove, page.signal)
  const { allEntries: entries } = (await action(page)) ?? {}
  // A page that ends without entries, as after back, yields no device.
  if (!entries) return { entries: [] }
  const device = helper.createVirtualDevice(entries, selection)
  page.remove()
  return { device, entries }
}
