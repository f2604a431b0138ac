import { debugLog } from '#shared'
import { askForValue, hasSkipped, reported, tellDone, type ValidationFlow } from './validation-flow.ts'
import { createValidationReporter } from './validation-reporter.ts'

const log = debugLog('qor:apps:validation:text')

/** Asks for one value, unless the phone keeps it. What it has to be like is up to the prompt and to the kind of value. */
export const textValidationFlow: ValidationFlow<{ result: string; skipped: boolean }> = async toolkit => {
  const { logger, localValue, inputParser } = toolkit.input
  log('flow start')
  const reporter = createValidationReporter(logger, toolkit.signal)
  const asked = inputParser(toolkit.strings)
  reporter.validationStart(reported(asked))
  const result = localValue ?? (await askForValue(toolkit, asked))
  reporter.validationEnd(true, reported(asked, result))
  tellDone(asked, result)
  return { result, skipped: hasSkipped(asked, result) }
}
