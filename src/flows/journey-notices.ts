import type { FlowProcedure, FlowToolkit } from '#engine'
import { DocumentError, FlowExitCode } from '#shared'
import type { JourneyFlow } from './journey.ts'
import {
  createFlowLogger,
  ErrorActionCaptionKey,
  ErrorPromptOption,
  loadErrorHandling,
  showPromptConfig,
} from './toolkit/index.ts'

const log = createFlowLogger('journeyNotices')

/** Caption keys of the notices, in the "errorHandling" domain. */
enum NoticeTextKey {
  FailedTitle = 'journey_failed_title',
  FailedDescription = 'journey_failed_description',
  MissingTitle = 'journey_missing_title',
  MissingDescription = 'journey_missing_description',
  Close = 'journey_notice_close_caption',
}

/** What they say where that domain has no words for them. */
const plainWords = {
  [NoticeTextKey.FailedTitle]: "That didn't work",
  [NoticeTextKey.FailedDescription]: 'Please try again in a moment.',
  [NoticeTextKey.MissingTitle]: 'Not here yet',
  [NoticeTextKey.MissingDescription]: 'This part of the app will come with a later version.',
  [NoticeTextKey.Close]: 'Close',
}

const close = { id: ErrorPromptOption.Abort, caption: NoticeTextKey.Close, level: 'primary' }

/** Tells the customer that a journey did not work, and answers whether they want to try it again. */
export const tellOfFailure: FlowProcedure<{ error: unknown; canRetry?: boolean }, boolean> = async toolkit => {
  const { error, canRetry } = toolkit.input
  console.error(error)
  const retry = { id: ErrorPromptOption.Retry, caption: ErrorActionCaptionKey.ErrorRetry, level: 'primary' }
  const description = error instanceof DocumentError ? error.message : NoticeTextKey.FailedDescription
  const options = canRetry ? [{ ...close, level: 'alternative' }, retry] : [close]
  return (await showNotice(toolkit, { title: NoticeTextKey.FailedTitle, description, options })) === retry.id
}

/** Stands in for a journey that this version of the app does not have, and tells the customer so. */
export function missingJourney(name: string): JourneyFlow {
  return async toolkit => {
    log.logError(`There is no flow "${name}"`)
    const { MissingTitle: title, MissingDescription: description } = NoticeTextKey
    const read = showNotice(toolkit, { title, description, options: [close] }).then(() => ({}))
    // Back closes the notice alone, not the home screen around it.
    const left = toolkit.on('back').then(() => ({ exitCode: FlowExitCode.Restart }))
    return Promise.race([read, left])
  }
}

async function showNotice(
  toolkit: Pick<FlowToolkit, 'ask' | 'strings' | 'tx' | 'views'>,
  notice: Parameters<typeof showPromptConfig>[0],
): Promise<string> {
  const { strings = {}, icon } = await loadErrorHandling()
  toolkit.strings({ english: plainWords })
  toolkit.strings(strings)
  return showPromptConfig({ icon, ...notice }, toolkit)
}
