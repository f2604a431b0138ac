import type { Device } from '#device'
import type { Translate } from '#engine'
import { deepMerge, JourneyStatus } from '#shared'
import type { PromptConfig } from '../../toolkit/index.ts'
import type { RetailPromptKey } from '../retail-document.ts'
import type { PhoneSearch } from './phone-search.ts'

/** Waits for a phone on the tab's cable. Nothing comes when the clerk closes the page that asks for it. */
export async function connectDevice(run: PhoneSearch, showsPrompts = true): Promise<Device | undefined> {
  run.device = undefined
  run.togglePanel(false)
  if (showsPrompts) run.journeyStatus(JourneyStatus.ActionRequired)
  const waiting = new AbortController()
  const device = await run.toolkit.action(
    showsPrompts ? askForDevice(run, waiting.signal) : run.nextDevice(waiting.signal),
  )
  waiting.abort()
  await run.hold(device)
  if (device) run.togglePanel(true)
  run.journeyStatus(JourneyStatus.InProgress)
  return device
}

/** Says what to plug in, first the box and then the phone, until that is done. */
async function askForDevice(run: PhoneSearch, signal: AbortSignal): Promise<Device | undefined> {
  const { on, view, views, tx } = run.toolkit
  const { connectHub } = promptsOf(run)
  const boxTurns = (isConnected: boolean) =>
    new Promise<'box'>(resolve => on('boxConnected', now => now === isConnected && resolve('box'), signal))
  let page: ReturnType<typeof showConnectPage> | undefined
  const arrival = run.nextDevice(signal)
  try {
    for (;;) {
      if (!run.boxConnected && connectHub) {
        const prompt = view(1, views.PromptFullScreen, createRetailPromptInput(connectHub, tx))
        const outcome = await Promise.race([prompt.then(() => 'answered' as const), boxTurns(true)])
        prompt.remove()
        if (outcome === 'answered') return undefined
      }
      page ??= showConnectPage(run)
      const closed = page.then(() => undefined)
      const outcome = await Promise.race([closed, arrival, boxTurns(false)])
      if (outcome !== 'box') return outcome
    }
  } finally {
    page?.remove()
  }
}

function showConnectPage(run: PhoneSearch) {
  const { view, views, tx } = run.toolkit
  const { enableInitInstructions, availablePortLabels: labels } = run.handlerData
  const { connectDevice } = promptsOf(run)
  if (!enableInitInstructions || !connectDevice) {
    return view(0, views.ConnectDeviceMessage, { instruction: tx(run.extension.connectDeviceMessageIntroduction) })
  }
  const { connectDeviceIcon = '' } = run.retail.tabs.find(({ kitId }) => kitId === run.tabId) ?? {}
  const icon = deepMerge(connectDevice.icon, run.retail.icons[connectDeviceIcon])
  const key = ['connect_device_port_labels', ...(labels ?? [])].join('_').toLowerCase()
  return view(
    0,
    views.PromptFullScreen,
    createRetailPromptInput({ ...connectDevice, icon }, tx, { portLabels: tx(key) }),
  )
}

const promptsOf = ({ retail }: PhoneSearch): { [Key in RetailPromptKey]?: PromptConfig } => retail.prompts

/** What the full-screen prompt draws of a configured one. Values fill the placeholders of both its texts. */
export function createRetailPromptInput(
  { title = '', description, icon, timeout, options = [] }: PromptConfig,
  tx: Translate,
  values?: object,
) {
  return {
    title: tx(title, values),
    description: description === undefined ? undefined : tx(description, values),
    icon,
    timeout,
    options: options.map(option => ({ ...option, caption: tx(option.caption ?? '') })),
  }
}
