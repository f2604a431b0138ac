import { DocumentError } from '#shared'
import { showPromptConfig } from '../toolkit/index.ts'
import type { HomePass } from './home-pass.ts'

/** Tells the customer that a journey did not work. Where nothing else is on the home screen, they can try it again. */
export async function offerRetry({ home, running }: HomePass, error: unknown): Promise<boolean> {
  const close = { id: 'close', caption: 'journey_failed_close_caption', level: 'secondary' }
  const retry = { id: 'retry', caption: 'journey_failed_retry_caption', level: 'primary' }
  const answer = await showPromptConfig(
    {
      title: 'journey_failed_title',
      description: error instanceof DocumentError ? error.message : 'journey_failed_description',
      options: running.length > 0 ? [{ ...close, level: 'primary' }] : [close, retry],
    },
    home.toolkit,
  )
  return answer === retry.id
}
