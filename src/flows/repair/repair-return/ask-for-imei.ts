import type { FlowToolkit } from '#engine'
import { JourneyStatus, ValidationType } from '#shared'
import { askForValue } from '../../eligibility/validation/validation-flow.ts'
import { createServiceCalls } from '../../toolkit/index.ts'
import { hasOpenTickets } from './open-tickets.ts'
import type { ImeiOptions } from './repair-return-document.ts'

/** Asks which phone it is, until that is one which may be repaired. */
export async function askForImei(
  toolkit: FlowToolkit,
  { step, inputType, validateNoOpenTickets, validateNoOpenTicketsDaysBack }: ImeiOptions,
  { imei: ownImei, os }: { imei: string; os: string },
  journeyStatus: (status: JourneyStatus) => void,
): Promise<string> {
  const call = createServiceCalls(toolkit)
  let isTaken: boolean | undefined
  let defaultValue = ownImei || undefined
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
      errorLabel: isTaken ? toolkit.tx('imei_options_imei_already_exists') : undefined,
      defaultValue,
      externalEvent: toolkit.externalEvent,
    })
    journeyStatus(JourneyStatus.InProgress)
    if (!validateNoOpenTickets) return imei
    // Whoever does not try again is asked for the phone once more.
    isTaken = await call(() => hasOpenTickets(imei, validateNoOpenTicketsDaysBack)).catch(() => undefined)
    if (isTaken === false) return imei
    defaultValue = imei
  }
}
