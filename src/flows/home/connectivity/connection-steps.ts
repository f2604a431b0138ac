import { apiRoot, type Device } from '#device'
import type { FlowProcedure, FlowToolkit } from '#engine'
import { ActionState, SuggestionScreen, sleep } from '#shared'
import { isIosDevice, type SharedFlowsReporter, showPromptConfig } from '../../toolkit/index.ts'
import type { ConnectivityDocument } from './connectivity-document.ts'
import { isConnected, log } from './connectivity-troubleshooting-flow.ts'
import {
  apnSettingsMatch,
  type ConnectivityValues,
  connectivityValue,
  isMobileDataOff,
  readConnectivityValues,
} from './connectivity-values.ts'

interface StepInput {
  device: Device
  document: ConnectivityDocument
  reporter: SharedFlowsReporter
}

/** What the customer has tried since the app started. After both, the care team is offered too. */
const tried = { wifi: false, mobileData: false }

/** Whether the phone can do without more help: not while it can't even tell. */
export const hasConnection = (device: Device): Promise<boolean> => isConnected(device).catch(() => false)

/** Shows what keeps the phone from its connection, and what to do about it, until the phone has one. */
export const connectionSteps: FlowProcedure<StepInput, void> = async ({ input, flow, action, externalEvent }) => {
  const { device } = input
  let lastTried: string | undefined
  while (true) {
    const values = await action(readConnectivityValues(device))
    if (await action(hasConnection(device))) return

    externalEvent('finishSplash', {})
    if (connectivityValue(values, 'connectivityAirplaneModeEnabled')) {
      await flow(airplaneModeStep, input)
      if (await action(hasConnection(device))) return
      log('airplane mode - still no connection')
      await action(sleep(2500))
    } else {
      lastTried = await flow(noConnectivityStep, { ...input, values, lastTried })
      log('noInternetConnection - flow - end')
    }
  }
}

const airplaneModeStep: FlowProcedure<StepInput, void> = async toolkit => {
  const { device, document } = toolkit.input
  await choose(toolkit, 'no_connectivity_airplane', {
    statusIcon: document.connectivityCategoryIcons?.iconAirplaneEnabled,
    isProcessing: false,
    buttons: { turnOffAirplane: 'settings' },
  })
  await openSettings(device, SuggestionScreen.AirplaneModeScreen)
}

interface NoConnectivityInput extends StepInput {
  values: ConnectivityValues
  /** The button that did not help. */
  lastTried: string | undefined
}

/** Offers the ways to a connection, and answers the button that the customer pressed. */
const noConnectivityStep: FlowProcedure<NoConnectivityInput, string> = async toolkit => {
  const { device, document, values, lastTried } = toolkit.input
  const { chosen, say } = await choose(toolkit, 'no_connectivity_screen', {
    statusIcon: document.connectivityCategoryIcons?.iconNoConnectivity,
    isProcessing: true,
    body: lastTried === 'UseWiFi' ? 'wifi_failed' : 'body',
    buttons: { UseWiFi: 'wifi', UseMobile: 'mobile', ...(tried.wifi && tried.mobileData && { link: 'link' }) },
  })
  if (chosen === 'UseWiFi') {
    tried.wifi = true
    say('wifi_busy')
    await device.api.qorFramework.vantrel.api.connectivity.setWifiState(true).catch(log)
    await sleep(3000)
  } else if (chosen === 'UseMobile') {
    tried.mobileData = true
    await promptFor(toolkit, mobileDataProblem(values, document))
  } else await showPromptConfig(carePrompt, toolkit, { slot: 0 })
  return chosen
}

/** What the screen says where its document has no words for it. */
const plainWords = {
  no_connectivity_screen_wifi_busy: 'Turning Wi-Fi on and looking for a network that you know.',
  no_connectivity_screen_wifi_failed: 'Wi-Fi found no connection. Try again near a network that you know.',
  no_connectivity_screen_link_button_description: 'What to do when nothing else has worked',
}

interface Choice {
  statusIcon: NonNullable<ConnectivityDocument['connectivityCategoryIcons']>['iconNoConnectivity']
  isProcessing: boolean
  /** What the screen says: the end of a caption key. */
  body?: string
  /** What their captions are called, by id. */
  buttons: Record<string, string>
}

/**
 * Shows one of the two screens and answers the id of the pressed button. An iPhone's settings can't be opened, so there
 * the screen only waits for a connection. All captions of a screen begin alike.
 */
async function choose(
  { input: { device, document }, strings, tx, view, views }: FlowToolkit<StepInput>,
  captions: string,
  { buttons, body = 'body', ...look }: Choice,
) {
  strings({ english: plainWords })
  strings(document.strings)
  const isIos = await isIosDevice(apiRoot, device)
  const content = (body: string, state: ActionState) => ({
    strings: { title: tx(`${captions}_title`), body: tx(`${captions}_${body}`), comment: tx(`${captions}_comment`) },
    buttonArray: Object.entries(isIos ? {} : buttons).map(([id, name]) => ({
      id,
      state,
      strings: {
        caption: tx(`${captions}_${name}_button_caption`),
        description: tx(`${captions}_${name}_button_description`),
      },
    })),
  })
  const screen = view(0, views.TroubleshootConnectivity, { ...look, ...content(body, ActionState.Enabled) })
  const { actionId } = await screen.on('buttonAction')
  /** Tells what is being done. Until that is over there is nothing to press. */
  const say = (body: string) => screen.update(content(body, ActionState.Disabled))
  return { chosen: actionId, say }
}

/** What most likely keeps the phone from using mobile data. */
function mobileDataProblem(values: ConnectivityValues, { apnSettings }: ConnectivityDocument): keyof typeof prompts {
  if (!connectivityValue(values, 'connectivitySimCardExistence')) return 'simPrompt'
  if (!apnSettingsMatch(values, apnSettings)) return 'apnPrompt'
  return isMobileDataOff(values) ? 'mobileDataPrompt' : 'dataRoamingPrompt'
}

async function promptFor(toolkit: FlowToolkit<StepInput>, name: keyof typeof prompts): Promise<void> {
  const { device, reporter } = toolkit.input
  const { topic, options, settings } = prompts[name]
  const ids = options.map(({ id }) => id)
  reporter.logConnectivityTroublePromptStart(name, ids)
  const selected = await showPromptConfig({ ...texts(topic), options }, toolkit, { slot: 0 })
  reporter.logConnectivityTroublePromptAction(name, selected)
  if (selected === 'settings' && settings) await openSettings(device, settings)
}

const option = (id: string, level: string) => ({ id, level, caption: `no_connectivity_prompt_caption_${id}` })
const backOrSettings = [option('back', 'alternative'), option('settings', 'primary')]
const texts = (topic: string) => ({
  title: `no_connectivity_prompt_title_${topic}`,
  description: `no_connectivity_prompt_description_${topic}`,
})

/** The ways back to mobile data, with the phone's own screen for each. */
const prompts = {
  simPrompt: { topic: 'insert_sim', options: [option('done', 'primary')], settings: undefined },
  apnPrompt: { topic: 'fix_apn', options: backOrSettings, settings: 'suggestionApnScreen' },
  mobileDataPrompt: { topic: 'turn_data_on', options: backOrSettings, settings: 'suggestionDataUsageScreen' },
  dataRoamingPrompt: {
    topic: 'turn_on_data_roaming',
    options: backOrSettings,
    settings: 'suggestionMobileNetworksScreen',
  },
}

const carePrompt = { ...texts('link_retry'), options: [option('retry', 'primary')] }

/** Opens one of the phone's settings screens. A phone without it leaves the customer where they are. */
async function openSettings(device: Device, screen: string): Promise<void> {
  const { control } = device.api.qorFramework.vantrel.api.device
  await control.execute('', 'suggestionsHandler', { url: screen }).promise().catch(log)
}
