import { expect, test, vi } from 'vitest'
import type { Device } from '#device'
import { VantrelEmitter } from '#native'
import { deferred } from '#shared'
import { storeSettings } from '../../store-settings.ts'
import { isAtHand, readyPhones } from '../../toolkit/index.ts'
import { answer, fakeApis, fakePhone, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import type { RetailInitInput } from './phone-search.ts'
import { createRetailExtension, type RetailDeinitInput } from './retail-extension.ts'

const settings = storeSettings.diagnostics?.extensionInput
if (!settings) throw new Error('Diagnostics run in stores')
const { retailInit, retailDeinit } = createRetailExtension(settings)

const option = (id: string) => ({ id, caption: id })
const retail = {
  strings: { english: { retail_launch_ios_agent: 'Open the app', connect_device_port_labels_a_b: 'port A or B' } },
  prompts: {
    connectHub: { title: 'Plug in the box', options: [option('cancel')] },
    connectDevice: { title: 'Use ${portLabels}$', options: [option('cancel')] },
    disconnectDevice: { title: 'Unplug it', options: [] },
    endSession: { title: 'Done', options: [option('ok')] },
  },
  tabs: [{ kitId: '1' }],
}

function start(input: RetailInitInput = {}, documents: Record<string, object> = {}) {
  fakePhone({
    documents: { 'flows/retailDockyra': retail, applications_user_diagnostics: {}, devices: {}, ...documents },
  })
  fakeApis({
    configuration: {
      fetchStore: name =>
        answer({ 'flows/retailDockyra': retail, ...documents }[name as string] ?? { strings: {}, instructions: {} }),
      getValue: () => answer(undefined),
    },
  })
  return runFlow(retailInit, input)
}

/** An iPhone that asks its owner whether to trust the computer. */
function iPhone() {
  const trust = new VantrelEmitter<unknown, { untrusted: void }>([{ name: 'untrusted', role: 'event', sticky: true }])
  const apple = { features: { Query: 0 }, supports: async () => true, waitForTrust: () => trust }
  const { api } = testDevice()
  const launched = deferred<boolean>()
  Object.assign(api.qorFramework, { ensureFrameworkReady: () => ({ promise: () => launched.promise }) })
  const device = testDevice({ Make: 'Apple', OSVersion: '17.5' }, {}, { api: { ...api, apple } })
  return { device, trust, launched }
}

test('an iPhone gets ready with its owner, and starts over when it is taken off meanwhile', async () => {
  const first = iPhone()
  const customer = start({ device: testDevice({}, {}, { hasLeft: true }) })
  await customer.sees('ConnectDeviceMessage')
  customer.notify('deviceArrival', { device: first.device })
  first.trust.callUntrusted()
  await customer.sees('AppleTrustMessage')
  customer.notify('deviceRemoval', undefined)
  await customer.sees('ConnectDeviceMessage')

  const second = iPhone()
  customer.notify('deviceArrival', { device: second.device })
  second.trust.callDone(undefined)
  await customer.sees('AppleLaunchAgent')
  second.launched.resolve(true)
  expect((await customer.result)?.device).toBe(second.device)
  const statuses = customer.events.filter(([name]) => name === 'status').map(([, data]) => Object(data).status)
  expect(statuses.at(-1)).toBe('inProgress')
  const hidden = customer.events.filter(([name]) => name === 'updateTab').map(([, tab]) => Object(tab).data)
  expect([hidden.at(0), hidden.at(-1)]).toEqual([{ hideJourneysView: true }, { hideJourneysView: false }])
})

test.each(['close the notice', 'take off the phone'])(
  'clerks may try again on a phone where the app can not be started, and are asked for a phone when they %s',
  async way => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const { device, trust } = iPhone()
    const ensureFrameworkReady = vi.fn(() => ({ promise: () => Promise.reject(new Error('no room')) }))
    Object.assign(device.api.qorFramework, { ensureFrameworkReady })
    const customer = start({ device })
    trust.callDone(undefined)
    ;(await customer.sees('Prompt')).done({ optionSelected: 'retry' })
    const notice = await customer.sees('Prompt')
    expect(notice.input.description).toBe('journey_agent_description')
    expect(ensureFrameworkReady).toHaveBeenCalledTimes(2)
    if (way === 'close the notice') notice.done({ optionSelected: 'abort' })
    else customer.notify('deviceRemoval', undefined)
    await customer.sees('ConnectDeviceMessage')
    expect(customer.shows()).not.toContain('Prompt')
  },
)

test('the app does not stay on a phone whose clerk left while it was put there', async () => {
  const { device, trust, launched } = iPhone()
  const removeFramework = vi.fn(async () => {})
  Object.assign(device.api.qorFramework, { removeFramework })
  const customer = start({ device })
  trust.callDone(undefined)
  await customer.sees('AppleLaunchAgent')
  customer.cancel()
  launched.resolve(true)
  await vi.waitFor(() => expect(removeFramework).toHaveBeenCalledOnce())
})

test('a clerk who goes back from how a phone lets the computer in leaves the journey', async () => {
  const { device, trust } = iPhone()
  const customer = start({ device, handlerData: { enableInitInstructions: true } })
  trust.callUntrusted()
  ;(await customer.sees('Instructions')).done(undefined)
  expect(await customer.result).toBeUndefined()
})

test('without its box no phone on a cable counts, and the clerk is led through both', async () => {
  const handlerData = { enableInitInstructions: true, availablePortLabels: ['A', 'B'] }
  const customer = start({
    device: testDevice({}, {}, { isDefaultDevice: () => false }),
    boxConnected: false,
    handlerData,
  })
  expect((await customer.sees('PromptFullScreen')).input.title).toBe('Plug in the box')
  customer.notify('boxConnected', true)
  const page = await customer.sees('PromptFullScreen')
  expect(page.input.title).toMatch(/^Use /)
  page.done({ optionSelected: 'cancel' })
  expect(await customer.result).toEqual({ device: null })
})

test("a way that has led to no phone brings the tab's other ways back, and a phone on the cable ends them", async () => {
  const scan = { id: 'scan', title: 'Scan', actions: [{ deliveryOptionId: 'QRLink' }] }
  // The journey's document doesn't say that it takes such phones.
  const manual = { id: 'manual', title: 'By hand', actions: [{ deliveryOptionId: 'ManualDevice' }] }
  const guide = { id: 'guide', title: 'Guide', actions: [{ deliveryOptionId: 'SideLoad' }, ...manual.actions] }
  const deliveryOptions = { deliveryOptions: [guide, scan, manual], SideLoad: { title: 'Steps' } }
  const tabs = [{ kitId: '1', deliveryOptions }]
  const handlerData = { disabledDeliveryOptions: ['scan'] }
  const customer = start({ handlerData }, { 'flows/retailDockyra': { ...retail, tabs } })
  const closeGuide = {
    byButton: (guide: { done(result: undefined): void }) => guide.done(undefined),
    byArrow: () => customer.notify('back', undefined),
  }
  for (const close of Object.values(closeGuide)) {
    const options = await customer.sees('ConnectivityAppDelivery')
    expect(options.input.deliveryOptions).toMatchObject([{ linkId: 'guide', actionButton: [{ id: 'SideLoad' }] }])
    options.event('deliveryOptionSelected', { actionId: 'SideLoad', optionId: '1' })
    close(await customer.sees('Instructions'))
  }
  await customer.sees('ConnectivityAppDelivery')
  const backs = customer.events.filter(([name]) => name === 'handleBackButtonByChildren')
  expect(backs.map(([, data]) => Object(data).status)).toEqual([true, false, true, false])
  const device = testDevice()
  customer.notify('deviceArrival', { device })
  expect((await customer.result)?.device).toBe(device)
})

test.each([
  { page: 'ConnectivityAppDelivery', isEntered: false, isTaken: true },
  { page: 'ConnectivityAppDelivery', isEntered: true, isTaken: false },
  { page: 'QrDeliveryAndConnect', isEntered: true, isTaken: true },
] as const)('a phone that had to be unplugged counts on the cable again: %o', async ({ page, isEntered, isTaken }) => {
  const manual = { id: 'manual', actions: [{ deliveryOptionId: 'ManualDevice' }] }
  const guide = { id: 'guide', actions: [{ deliveryOptionId: 'SideLoad' }] }
  const deliveryOptions = {
    deliveryOptions: [guide, manual],
    useQrDeliveryAndConnectInstructions: page === 'QrDeliveryAndConnect',
  }
  const tabs = [{ kitId: '1', deliveryOptions }]
  const prerequisites = { virtualDevice: { enable: isEntered } }
  const device = testDevice()
  const customer = start(
    { device, handlerData: { requireDisconnection: true } },
    { 'flows/retailDockyra': { ...retail, tabs }, applications_user_diagnostics: { prerequisites } },
  )
  expect((await customer.sees('Prompt')).input.title).toBe('Unplug it')
  customer.notify('deviceRemoval', undefined)
  await customer.sees(page)
  customer.notify('deviceArrival', { device })
  if (isTaken) return expect(await customer.result).toEqual({ device })
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(customer.shows()).toContain(page)
  customer.cancel()
})

test('a link that was not sent is told as such', async () => {
  const send = { id: 'send', title: 'Send', actions: [{ deliveryOptionId: 'SMSLink' }] }
  const SMSLink = { smsService: { templateId: 'get' }, smsSentPrompt: { title: 'On its way' } }
  const tabs = [{ kitId: '1', deliveryOptions: { deliveryOptions: [send], SMSLink } }]
  const customer = start({}, { 'flows/retailDockyra': { ...retail, tabs } })
  fakeApis({ messaging: { sendSms: async () => ({ status: 'FORBIDDEN_MSISDN' }) } })
  const options = await customer.sees('ConnectivityAppDelivery')
  options.event('deliveryOptionSelected', { actionId: 'SMSLink', optionId: '1', msisdn: '12' })
  expect((await customer.sees('Prompt')).input.description).toBe('error_message_sms_forbidden_msisdn')
})

test('the end takes the app off the phone while the clerk reads what is next, which the arrow closes, too', async () => {
  const removed: string[] = []
  const device = testDevice({}, {}, { isDefaultDevice: () => false })
  Object.assign(device.api.qorFramework, { removeFramework: async () => removed.push('app') })
  readyPhones.add(device)
  start().cancel()
  const end = (input: RetailDeinitInput) => runFlow(retailDeinit, input)
  const customer = end({ device: device as Device, enableEndSessionPrompt: true, enableErrorSessionPrompt: true })
  const prompt = await customer.sees('PromptFullScreen')
  expect(prompt.input.title).toBe('Done')
  expect([removed, isAtHand(device)]).toEqual([['app'], false])
  customer.notify('back', undefined)
  await customer.result
  await end({ device: device as Device, noFramework: { ios: false, android: true } }).result
  expect(removed).toEqual(['app'])
})
