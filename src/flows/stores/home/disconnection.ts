import { comparePhones, type Device } from '#device'
import { deferred, JourneyStatus } from '#shared'
import { RetailPromptKey } from '../retail-document.ts'
import { runFeature } from './run-feature.ts'
import type { Loss, StoreTab } from './store-tab.ts'
import { showStatus } from './tab-status.ts'

/** Hands a phone that has come to whatever runs in the tab. */
export async function answerArrival(tab: StoreTab, device: Device): Promise<void> {
  const { loss } = tab
  if (!loss) {
    tab.run?.flow.notify('deviceArrival', { device })
    if (tab.run?.hasPhone) tab.run.flow.notify('deviceReconnected', { device })
    return
  }
  const { signal } = askAnew(loss)
  const match = await comparePhones(loss.device, device)
  if (signal.aborted) return
  const answer = match === 'same' ? 'continue' : await tab.home.ask(RetailPromptKey.DifferentDevice, { tab, signal })
  if (signal.aborted) return
  tab.forgetLoss()
  if (answer === 'continue') await startOver(tab)
  else tab.run?.flow.cancel()
}

/** A journey that works on a phone can't go on without it. The agent is told so, and decides what becomes of it. */
export function answerRemoval(tab: StoreTab, device: Device): void {
  const { run, card, home } = tab
  run?.flow.notify('deviceRemoval', undefined)
  const known = tab.loss
  const isOver = run?.flow.signal.aborted && !known
  if (!run?.hasPhone || isOver || run.goesOnWithout || tab.status === JourneyStatus.Done) return
  const loss = known ?? {
    device,
    name: card?.title ?? '',
    question: new AbortController(),
    over: deferred(),
  }
  const { signal } = known ? askAnew(known) : loss.question
  tab.loss = loss
  showStatus(tab)
  const prompt = device.isDefaultDevice() ? RetailPromptKey.ConnectionError : RetailPromptKey.UnexpectedDisconnect
  void home.ask(prompt, { tab, values: { device: loss.name }, signal }).then(answer => {
    if (signal.aborted) return
    // There is no such question: nobody decides, but the phone may come back.
    if (answer === undefined) return loss.over.resolve()
    if (answer === 'stay') run.goesOnWithout = true
    tab.forgetLoss()
    // What the journey has found out by now may be all that the agent wants of it.
    if (answer !== 'stay') return run.flow.cancel()
    run.flow.notify('deviceGone', undefined)
    showStatus(tab)
  })
}

function askAnew(loss: Loss): AbortController {
  loss.question.abort()
  loss.question = new AbortController()
  return loss.question
}

async function startOver(tab: StoreTab): Promise<void> {
  const { run } = tab
  if (!run) return
  run.flow.cancel()
  await run.ended
  await runFeature(tab, run.feature)
}
