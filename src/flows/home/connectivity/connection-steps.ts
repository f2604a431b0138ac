import { apiRoot, type Device, sleep } from '#device'
import type { FlowProcedure, FlowToolkit, Translate } from '#engine'
import { ActionState, SuggestionScreen } from '#shared'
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

/** Shows what keeps the phone from its connection, and what to do about it, until the phone has one. */
export const connectionSteps: FlowProcedure<StepInput, void> = async ({ input, flow, action, externalEvent }) => {
  const { device } = input
  while (true) {
    const values = await action(readConnectivityValues(device))
    if (await action(isConnected(device))) return

    externalEvent('finishSplash', {})
    if (connectivityValue(values, 'connectivityAirplaneModeEnabled')) {
      await flow(airplaneModeStep, input)
      if (await action(isConnected(device))) return
      log('airplane mode - still no connection')
      await action(sleep(2500))
    } else {
      await flow(noConnectivityStep, { ...input, values })
      log('noInternetConnection - flow - end')
    }
  }
}

const airplaneModeStep: FlowProcedure<StepInput, void> = async ({ input, strings, view, views, tx }) => {
  const { device, document } = input
  strings(document.strings)
  const isIos = await isIosDevice(apiRoot, device)
  const screen = view(0, views.TroubleshootConnectivity, {
    strings: {
      title: tx('no_connectivity_airplane_title'),
      body: tx('no_connectivity_airplane_body'),
      comment: tx('no_connectivity_airplane_comment'),
    },
    statusIcon: document.connectivityCategoryIcons?.iconAirplaneEnabled,
    isProcessing: false,
    buttonArray: isIos ? [] : [button(tx, 'turnOffAirplane', 'no_connectivity_airplane_settings_button')],
  })
  await screen.on('buttonAction')
  await openSettings(device, SuggestionScreen.AirplaneModeScreen)
}

const noConnectivityStep: FlowProcedure<StepInput & { values: ConnectivityValues }, void> = async toolkit => {
  const { input, strings, view, views, tx } = toolkit
  const { device, document, values } = input
  strings(document.strings)
  const buttons = [
    button(tx, 'UseWiFi', 'no_connectivity_screen_wifi_button'),
    button(tx, 'UseMobile', 'no_connectivity_screen_mobile_button'),
  ]
  if (tried.wifi && tried.mobileData) buttons.push(button(tx, 'link', 'no_connectivity_screen_link_button'))
  const isIos = await isIosDevice(apiRoot, device)
  const screen = view(0, views.TroubleshootConnectivity, {
    strings: {
      title: tx('no_connectivity_screen_title'),
      body: tx('no_connectivity_screen_body'),
      comment: tx('no_connectivity_screen_comment'),
    },
    statusIcon: document.connectivityCategoryIcons?.iconNoConnectivity,
    isProcessing: true,
    buttonArray: isIos ? [] : buttons,
  })

  const { actionId } = await screen.on('buttonAction')
  if (actionId === 'UseWiFi') {
    tried.wifi = true
    await device.api.qorFramework.vantrel.api.connectivity.setWifiState(true).catch(log)
    await sleep(3000)
  } else if (actionId === 'UseMobile') {
    tried.mobileData = true
    await promptFor(toolkit, mobileDataProblem(values, document))
  } else await showPromptConfig(carePrompt, toolkit, 0)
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
  const prompt = { ...texts(topic), options }
  const selected = await showPromptConfig(prompt, toolkit, 0)
  reporter.logConnectivityTroublePromptAction(name, selected)
  if (selected === 'settings' && settings) await openSettings(device, settings)
}

const option = (id: string, level: string) => ({ id, level, caption: `no_connectivity_prompt_caption_${id}` })
const backOrSettings = [option('back', 'secondary'), option('settings', 'primary')]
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

function button(tx: Translate, id: string, key: string) {
  return {
    id,
    state: ActionState.Enabled,
    strings: { caption: tx(`${key}_caption`), description: tx(`${key}_description`) },
  }
}

/** Opens one of the phone's settings screens. A phone without it leaves the customer where they are. */
async function openSettings(device: Device, screen: string): Promise<void> {
  const { control } = device.api.qorFramework.vantrel.api.device
  await control.execute('', 'suggestionsHandler', { url: screen }).promise().catch(log)
}
