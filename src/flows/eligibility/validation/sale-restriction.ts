import { EligibilityStepName } from '#shared'
import { createServiceCalls } from '../../toolkit/index.ts'
import { countDown } from '../../trade-in/count-down.ts'
import { timeUntilNextSale } from '../../trade-in/session-window.ts'
import type { ValidationToolkit, ValidationViewInput } from './validation-flow.ts'
import type { ValidationReporter } from './validation-reporter.ts'

/**
 * Whether the phone may be offered again. Of one that was offered too often of late, the customer reads for how long that lasts. It
 * stays unknown for a customer who gives up on a history that can't be read.
 */
export async function checkTradeInRestriction(
  toolkit: ValidationToolkit,
  { id, title = '', optionCaption, restrictionValidation: restriction }: ValidationViewInput,
  reporter: ValidationReporter,
  imei: string,
): Promise<'allowed' | 'tooSoon' | 'unknown'> {
  const { action, tx, view, views } = toolkit
  if (id !== EligibilityStepName.TradeInRestrictionValidation || !restriction) return 'allowed'
  const wait = await createServiceCalls(toolkit)(() => timeUntilNextSale(imei, restriction)).catch(() => undefined)
  if (wait === undefined) return 'unknown'
  if (wait <= 0) return 'allowed'

  reporter.tradeInRestrictionValidation(restriction)
  const isOver = Date.now() + wait
  const notice = view(0, views.Prompt, {
    title: tx(title),
    options: [{ id: 'continue', caption: tx(optionCaption), level: 'primary' }],
  })
  const told = { milliseconds: wait, errorMessage: restriction.errorMessage }
  countDown(tx, told, notice.signal, description => notice.updateIfShown({ description: description ?? '' }))
  await action(notice)
  return Date.now() < isOver ? 'tooSoon' : 'allowed'
}
