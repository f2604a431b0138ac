import type { Device } from '#device'
import { isRecord, sleep, sleepUntilSeen } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { buildPromptInput, readOr, Slot } from '../../toolkit/index.ts'
import { getOs } from '../pairing/pairing-utils.ts'
import type { TransferStore } from './transfer-document.ts'

const interval = 1000
/** After so many looks without any progress the customer need not watch any longer. */
const patience = 60

/**
 * How many contacts have come that an Android has yet to put into its address book, for which the app has to stay. Nothing where the
 * phone doesn't say.
 */
export async function countContactsLeft(device: Device): Promise<number | undefined> {
  const status = await readOr(undefined, () => device.api.transfer.control({ name: 'getExtractorStatus', data: {} }))
  const left = isRecord(status) ? Number(status.contactsExtractorQueueSize) : Number.NaN
  return Number.isNaN(left) ? undefined : left
}

/** Shows the customer how far the contacts are that have come, as long as they get on. */
export async function waitForExtractor(toolkit: JourneyToolkit, store: TransferStore, device: Device): Promise<void> {
  const { action, signal, tx, view, views } = toolkit
  const config = store.prompts.transferExtractorPrompt
  if (!config || (await action(getOs(device))) !== 'android') return
  const first = await action(countContactsLeft(device))
  if (!first) return

  const input = buildPromptInput(config, tx)
  const describe = (left: number) => ({
    description: `${tx(config.description ?? '')} ${Math.floor((100 * (first - left)) / first)} %`,
  })
  const prompt = view(Slot.Question, views.Prompt, { ...input, ...describe(first) })
  let left = first
  for (let looks = 0; left > 0 && looks < patience; looks += 1) {
    prompt.updateIfShown(describe(left))
    await action(sleep(interval, signal))
    const now = (await action(countContactsLeft(device))) ?? left
    if (now < left) looks = 0
    left = now
  }
  prompt.remove()
}

/** Tells how many contacts are left whenever that changes, until none is. */
export async function followContacts(
  device: Device,
  signal: AbortSignal,
  tell: (left: number) => unknown,
): Promise<void> {
  if ((await getOs(device)) !== 'android') return
  let shown = 0
  for (let left: number | undefined; left !== 0; await sleepUntilSeen(interval, signal)) {
    left = await countContactsLeft(device)
    if (signal.aborted) return
    if (left !== undefined && left !== shown) tell(left)
    shown = left ?? shown
  }
}
