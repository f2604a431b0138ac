/*
 * Lets a phone's IMEI through, or blanks it while the wait until its next sale still runs. A step
 * with another id, without configuration, or with configuration that fails the schema passes the
 * IMEI straight on.
 */
import { safeParse } from 'valibot'
import { EligibilityStepName } from '#shared'
import { countDown } from '../../count-down.ts'
import { restrictionValidation, timeUntilNextSale } from '../../session-window.ts'
import type { ValidationToolkit, ValidationViewInput } from './validation-flow.ts'
import type { ValidationReporter } from './validation-reporter.ts'

/**
 * The IMEI of a phone that may be offered again. One that was offered too often of late has none for now: the customer reads for how
 * long.
 */
export async function checkTradeInRestriction(
  { action, tx, view, views }: ValidationToolkit,
  { id, title = '', optionCaption, restrictionValidation: configured }: ValidationViewInput,
  reporter: ValidationReporter,
  imei: string,
): Promise<string> {
  if (id !== EligibilityStepName.TradeInRestrictionValidation || !configured) return imei
  const { success, output: restriction } = safeParse(restrictionValidation, configured)
  const wait = success ? await action(timeUntilNextSale(imei, restriction)) : 0
  if (!success || wait <= 0) return imei

  reporter.tradeInRestrictionValidation(restriction)
  // Fixed before the prompt opens, so time spent reading counts: with a wait of 60,000 ms,
  // continuing after 20 s gives an empty text, and after 70 s the IMEI.
  const isOver = Date.now() + wait
  const notice = view(0, views.Prompt, {
    title: tx(title),
    options: [{ id: 'continue', caption: tx(optionCaption), level: 'primary' }],
  })
  const told = { milliseconds: wait, errorMessage: restriction.errorMessage }
  countDown(tx, told, notice.signal, description => notice.updateIfShown({ description: description ?? '' }))
  await action(notice)
  return Date.now() < isOver ? '' : imei
}
