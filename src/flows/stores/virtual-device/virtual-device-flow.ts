/*
 * Lets a clerk enter a device by one of two forms, both loaded only when needed. The tab with the
 * caller's id in the domain document brings the fields; without a `ManualDevice` there, the flow
 * ends with an empty result. A first form with required fields takes over the whole answer,
 * whereas the lists come back here so that their entries are recorded.
 */
import type { ContextLogger, Device } from '#device'
import type { FlowProcedure, FlowToolkit } from '#engine'
import { createFlowLogger, loadDomainConfiguration, record, recordWriters } from '../../toolkit/index.ts'
import { retailDockyraDocument } from '../retail-document.ts'
import type { VirtualDeviceConfig } from './virtual-device-config.ts'

export const log = createFlowLogger('deliveryOptions:virtualDevice')

interface VirtualDeviceInput {
  virtualDevice: VirtualDeviceConfig
  tabId: string
  logger: ContextLogger
}

interface Notifications {
  back: undefined
}

export type VirtualDeviceToolkit = FlowToolkit<VirtualDeviceInput, object, Notifications>

const records = {
  reportVirtualDeviceInput: record('virtual_device_input', (entries: { entryId: string; entryValue: string }[]) => ({
    inputs: entries.map(({ entryId, entryValue }) => ({ id: entryId, value: entryValue })),
  })),
}

/** Has the clerk enter a device that can't be connected, or is no phone at all. There is none where they go back instead. */
export const runVirtualDeviceFlow: FlowProcedure<
  VirtualDeviceInput,
  { device?: Device; externalInfo?: unknown },
  object,
  Notifications
> = async toolkit => {
  const { input, strings, action } = toolkit
  log.flowStart()
  const document = await action(loadDomainConfiguration(retailDockyraDocument))
  const options = document.tabs.find(({ kitId }) => kitId === input.tabId)?.deliveryOptions
  if (!options?.ManualDevice) return {}
  // Both sets of captions are handed over before either form opens, the tab's own after the
  // document's.
  strings(document.strings)
  strings(options.strings ?? {})

  const { manualEntry } = options.ManualDevice
  const { initDevice } = input.virtualDevice
  // An empty array still counts here and leads to the steps; only a missing one leads to the
  // lists.
  if (initDevice?.requiredFields) {
    const { enterInSteps } = await import('./init-device-form.ts')
    return enterInSteps(toolkit, manualEntry, initDevice)
  }
  const { enterByLists } = await import('./cascading-form.ts')
  const { device, entries } = await enterByLists(toolkit, manualEntry)
  if (!device) return {}
  recordWriters(input.logger, records).reportVirtualDeviceInput(entries)
  return { device }
}
