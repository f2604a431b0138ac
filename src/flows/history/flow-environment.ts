import { apiRoot } from '#device'
import { createFlowLogger } from '../toolkit/index.ts'

const log = createFlowLogger('utils:environments')

/** Whom a journey is for, as the outside system tells that started it. What it does not tell is empty. */
export type FlowEnvironment = Awaited<ReturnType<typeof loadFlowEnvironment>>

export async function loadFlowEnvironment(contextId?: string) {
  const answer = contextId ? await apiRoot.api.flowIntegration.getFlowParameters({ input: { contextId } }) : undefined
  if (answer?.error) log.logError(['could not load environment', answer.error])
  const { customerEmail, customerName, surname, msisdn, journeyId, repId, imei } = answer?.params ?? {}
  return {
    emailAddress: customerEmail ?? '',
    customerName: [customerName, surname].filter(Boolean).join(' ').trim(),
    msisdn: msisdn ?? '',
    journeyId: journeyId ?? '',
    repId: repId ?? undefined,
    imei: imei ?? '',
    rawParams: answer?.params ?? null,
  }
}
