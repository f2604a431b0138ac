import type { Device } from '#device'
import { isRecord, sleep } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { buildPromptInput, Slot } from '../../toolkit/index.ts'
import { getOs } from '../pairing/pairing-utils.ts'
import type { TransferStore } from './transfer-document.ts'

const interval = 1000
/** After so many looks without any progress the customer need not watch any longer. */
const patience = 60

/**
 * An Android goes on putting contacts into its address book after they have come. The customer sees how far that is. Answers
 * false if there is still something left to do, for which the app has to stay.
 */
export async function waitForExtractor(
  toolkit: JourneyToolkit,
  store: TransferStore,
  device: Device,
): Promise<boolean> {
  const { action, signal, tx, view, views } = toolkit
  const config = store.prompts.transferExtractorPrompt
  if (!config || (await action(getOs(device))) !== 'android') return true
  const readQueue = async (known = 0) => {
    const status = await device.api.transfer.control({ name: 'getExtractorStatus', data: {} }).catch(() => undefined)
    return isRecord(status) ? Number(status.contactsExtractorQueueSize) || 0 : known
  }
  const first = await action(readQueue())
  if (first === 0) return true

  const input = buildPromptInput(config, tx)
  const describe = (left: number) => ({
    description: `${tx(config.description ?? '')} ${Math.floor((100 * (first - left)) / first)} %`,
  })
  const prompt = view(Slot.Question, views.Prompt, { ...input, ...describe(first) })
  let left = first
  for (let looks = 0; left > 0 && looks < patience; looks += 1) {
    prompt.updateIfShown(describe(left))
    await action(sleep(interval, signal))
    const now = await action(readQueue(left))
    if (now < left) looks = 0
    left = now
  }
  prompt.remove()
  return left === 0
}
