import type { Device } from '#device'
import { isRecord, sleep } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { buildPromptInput, Slot } from '../../toolkit/index.ts'
import { getOs } from '../pairing/pairing-utils.ts'
import type { TransferStore } from './transfer-document.ts'

const interval = 1000

/** An Android goes on putting contacts into its address book after they have come. The customer sees how far that is. */
export async function waitForExtractor(toolkit: JourneyToolkit, store: TransferStore, device: Device): Promise<void> {
  const { action, signal, tx, view, views } = toolkit
  const config = store.prompts.transferExtractorPrompt
  if (!config || (await action(getOs(device))) !== 'android') return
  const readQueue = async () => {
    const status = await device.api.transfer.control({ name: 'getExtractorStatus', data: {} }).catch(() => undefined)
    return isRecord(status) ? Number(status.contactsExtractorQueueSize) || 0 : 0
  }
  const first = await action(readQueue())
  if (first === 0) return

  const input = buildPromptInput(config, tx)
  const describe = (left: number) => ({
    description: `${tx(config.description ?? '')} ${Math.floor((100 * (first - left)) / first)} %`,
  })
  const prompt = view(Slot.Question, views.Prompt, { ...input, ...describe(first) })
  for (let left = first; left > 0; left = await action(readQueue())) {
    prompt.updateIfShown(describe(left))
    await action(sleep(interval, signal))
  }
  prompt.remove()
}
