import type { Device } from '#device'
import { JourneyStatus } from '#shared'
import { RetailPromptKey } from '../retail-document.ts'
import { askInStore } from './ask-agent.ts'
import { runFeature } from './run-feature.ts'
import type { StoreTab } from './store-tab.ts'

/** The question that stands over a journey whose phone is gone, and whose phone that was. */
const lost = new WeakMap<StoreTab, { serialNumber: unknown; question: AbortController }>()

/** Hands a phone that has come to whatever runs in the tab. */
export function answerArrival(tab: StoreTab, device: Device): void {
  const waiting = lost.get(tab)
  if (!waiting) {
    tab.run?.flow.notify('deviceArrival', { device })
    if (tab.run?.hasPhone) tab.run.flow.notify('deviceReconnected', { device })
    return
  }
  lost.delete(tab)
  waiting.question.abort()
  if (waiting.serialNumber === device.properties.serialNumber) void startOver(tab)
  else void askAboutOther(tab)
}

/** A journey that works on a phone can't go on without it. The agent is told so, and plugs it in again or ends the journey. */
export function answerRemoval(tab: StoreTab, device: Device): void {
  const { run, card, home } = tab
  run?.flow.notify('deviceRemoval', undefined)
  if (!run?.hasPhone || run.flow.signal.aborted || run.goesOnWithout || tab.status === JourneyStatus.Done) return
  const question = new AbortController()
  lost.set(tab, { serialNumber: device.properties.serialNumber, question })
  const values = { device: card?.title ?? '' }
  const isRemote = device.isDefaultDevice()
  const prompt = isRemote ? RetailPromptKey.ConnectionError : RetailPromptKey.UnexpectedDisconnect
  void askInStore(home, prompt, tab.frame, { values, signal: question.signal }).then(answer => {
    if (answer === undefined) return
    lost.delete(tab)
    run.flow.cancel()
  })
}

async function startOver(tab: StoreTab): Promise<void> {
  const { run } = tab
  if (!run) return
  run.flow.cancel()
  await run.ended
  await runFeature(tab, run.feature)
}

async function askAboutOther(tab: StoreTab): Promise<void> {
  const answer = await askInStore(tab.home, RetailPromptKey.DifferentDevice, tab.frame)
  if (answer === 'continue') await startOver(tab)
  else tab.run?.flow.cancel()
}
