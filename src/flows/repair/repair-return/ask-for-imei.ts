import type { FlowToolkit } from '#engine'
import { JourneyStatus, ValidationType } from '#shared'
import { askForValue } from '../../trade-in/eligibility/validation/validation-flow.ts'
import { hasOpenTickets } from './open-tickets.ts'
import type { ImeiOptions } from './repair-return-document.ts'

/** Asks which phone it is, until that is one which may be repaired. */
export async function askForImei(
  toolkit: FlowToolkit,
  { step, inputType, validateNoOpenTickets, validateNoOpenTicketsDaysBack }: ImeiOptions,
  os: string,
  journeyStatus: (status: JourneyStatus) => void,
): Promise<string> {
  let errorLabel: string | undefined
  let defaultValue: string | undefined
  for (;;) {
    journeyStatus(JourneyStatus.ActionRequired)
    const imei = await askForValue(toolkit, {
      ...step,
      id: step.id ?? '',
      optionCaption: step.optionCaption ?? '',
      body: (os === 'android' ? step.bodyAndroid : step.bodyIos) ?? '',
      failure: step.failure ?? {},
      validationFunction: ValidationType.IMEI,
      inputType,
      errorLabel,
      defaultValue,
      externalEvent: toolkit.externalEvent,
    })
    journeyStatus(JourneyStatus.InProgress)
    const isTaken = validateNoOpenTickets && (await toolkit.action(hasOpenTickets(imei, validateNoOpenTicketsDaysBack)))
    if (!isTaken) return imei
    errorLabel = 'imei_options_imei_already_exists'
    defaultValue = imei
  }
}
