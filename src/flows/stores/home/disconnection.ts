import { comparePhones, type Device } from '#device'
import { deferred, JourneyStatus } from '#shared'
import { RetailPromptKey } from '../retail-document.ts'
import { runFeature } from './run-feature.ts'
import type { Loss, StoreRun, StoreTab } from './store-tab.ts'
import { showStatus } from './tab-status.ts'

/** Hands a phone that has come to what runs in the tab, if it is for that. */
export async function answerArrival(tab: StoreTab, device: Device, cardRead: Promise<void>): Promise<void> {
  const { home, loss, run } = tab
  if (!loss) {
    if (!run || !(await isFor(run, device)) || tab.device !== device || tab.run !== run) return
    run.flow.notify('deviceArrival', { device })
    if (!run.hasPhone) return
    run.device = device
    run.flow.notify('deviceReconnected', { device })
    return
  }
  const { signal } = askAnew(loss)
  const match = await comparePhones(loss.device, device)
  if (signal.aborted) return
  if (match !== 'same') {
    await cardRead
    if (signal.aborted) return
    const unknown = home.toolkit.tx('store_device_nameless')
    const values = { device: tab.card?.title || unknown, before: loss.name || unknown }
    const answer = await home.ask(RetailPromptKey.DifferentDevice, { tab, values, signal })
    if (signal.aborted) return
    if (answer !== 'continue') {
      tab.forgetLoss()
      tab.run?.flow.cancel()
      return
    }
  }
  tab.forgetLoss()
  await startOver(tab, device)
}

/** A journey that goes on without its phone knows nothing of another one that is plugged in meanwhile. */
async function isFor(run: StoreRun, device: Device): Promise<boolean> {
  if (!run.hasPhone || !run.device || run.takesAnyPhone) return true
  return (await comparePhones(run.device, device)) === 'same'
}

/** A journey that works on a phone can't go on without it. The agent is told so, and decides what becomes of it. */
export function answerRemoval(tab: StoreTab, device: Device): void {
  const { run, card, home, loss: known } = tab
  const isOfAnother = run?.hasPhone && run.device && run.device !== device
  if (isOfAnother && !known) return
  run?.flow.notify('deviceRemoval', undefined)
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

async function startOver(tab: StoreTab, device: Device): Promise<void> {
  const { run } = tab
  if (!run) return
  run.flow.cancel()
  await run.ended
  // Nobody was asked about a phone that has come since.
  if (tab.device === device) await runFeature(tab, run.feature)
}
