import type { FlowProcedure } from '#engine'
import { DocumentError } from '#shared'
import type { JourneyFlow } from './journey.ts'
import {
  createFlowLogger,
  ErrorActionCaptionKey,
  ErrorPromptOption,
  errorHandlingDocument,
  loadDomainConfiguration,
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

const close = { id: ErrorPromptOption.Abort, caption: NoticeTextKey.Close, level: 'primary' }

/** Tells the customer that a journey did not work, and answers whether they want to try it again. */
export const tellOfFailure: FlowProcedure<{ error: unknown; canRetry?: boolean }, boolean> = async toolkit => {
  const { error, canRetry } = toolkit.input
  log.logError(error)
  const { strings = {}, icon } = await loadDomainConfiguration(errorHandlingDocument)
  toolkit.strings(strings)
  const retry = { id: ErrorPromptOption.Retry, caption: ErrorActionCaptionKey.ErrorRetry, level: 'primary' }
  const answer = await showPromptConfig(
    {
      title: NoticeTextKey.FailedTitle,
      description: error instanceof DocumentError ? error.message : NoticeTextKey.FailedDescription,
      icon,
      options: canRetry ? [{ ...close, level: 'secondary' }, retry] : [close],
    },
    toolkit,
  )
  return answer === retry.id
}

/** Stands in for a journey that this version of the app does not have, and tells the customer so. */
export function missingJourney(name: string): JourneyFlow {
  return async toolkit => {
    log.logError(`There is no flow "${name}"`)
    const { strings = {}, icon } = await loadDomainConfiguration(errorHandlingDocument)
    toolkit.strings(strings)
    const { MissingTitle: title, MissingDescription: description } = NoticeTextKey
    await showPromptConfig({ title, description, icon, options: [close] }, toolkit)
    return {}
  }
}
