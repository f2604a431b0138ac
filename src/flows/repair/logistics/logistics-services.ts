import {
  CloudErrorKind,
  CloudServiceError,
  type RepairRequestInput,
  type ShipmentInput,
  type UpdateRepairRequestInput,
} from '#cloud'
import { apiRoot } from '#device'
import type { FlowToolkit } from '#engine'
import {
  createServiceCalls,
  RepairRequestErrorTextKey,
  RepairRequestUpdateErrorTextKey,
  ShipmentErrorTextKey,
  TimeUpError,
} from '../../toolkit/index.ts'
import type { LogisticsCallOutcome, SubmitDeviceReporter } from '../submit-device/submit-device-reporter.ts'

/** The captions of an error, by what the call failed on. */
const textsOf = (
  keys: Record<'ServerError' | 'NoIntegrationConfigured' | 'ProvidedError' | 'InvalidInput', string>,
) => ({
  [CloudErrorKind.Server]: keys.ServerError,
  [CloudErrorKind.Configuration]: keys.NoIntegrationConfigured,
  [CloudErrorKind.Network]: keys.ProvidedError,
  [CloudErrorKind.Input]: keys.InvalidInput,
})

export const logisticsErrorTextMaps = {
  createRepairRequest: textsOf(RepairRequestErrorTextKey),
  updateRepairRequest: textsOf(RepairRequestUpdateErrorTextKey),
  createShipment: textsOf(ShipmentErrorTextKey),
}

type Reporter = Pick<
  SubmitDeviceReporter,
  | 'logger'
  | 'errorAction'
  | 'createRepairRequestResponse'
  | 'createShipmentServiceResponse'
  | 'getShipmentDetailsServiceResponse'
  | 'updateRepairRequestResponse'
>

/** A call has failed, and the customer has read why. */
export class AbortedServiceError extends Error {
  override name = 'AbortedServiceError'
}

interface LogisticsCall {
  texts?: Partial<Record<string, string>>
  report(outcome: LogisticsCallOutcome): unknown
  /** The message of the error with which the journey ends. */
  abort: string
  retries: number | undefined
}

/**
 * The calls of the repair shop and of those who carry phones there, as a journey makes them: the customer waits, may try again
 * where an answer is late, and reads what else went wrong. What is only late is not ordered twice.
 */
export function createLogisticsServices(toolkit: FlowToolkit, reporter: Reporter) {
  const call = createServiceCalls(toolkit)
  const { logisticsIntegration } = apiRoot.api
  const { logger } = reporter

  async function run<Answer>(
    request: () => Promise<Answer>,
    { texts = {}, report, abort, retries = 1 }: LogisticsCall,
  ): Promise<Answer> {
    try {
      const output = await call(request, {
        retries,
        canRetry: error =>
          error instanceof TimeUpError || (error instanceof CloudServiceError && error.retryable === true),
        describe: error => texts[Object(error).status],
        onAnswer: (answer = '', error) => reporter.errorAction(answer, Object(error).status, messageOf(error)),
      })
      report({ output })
      return output
    } catch (error) {
      report({ error: { errorCode: 401, message: messageOf(error) } })
      throw new AbortedServiceError(abort, { cause: error })
    }
  }

  return {
    createRepairRequest: (input: RepairRequestInput, retries?: number) =>
      run(() => logisticsIntegration.createRepairRequest({ input }, logger), {
        texts: logisticsErrorTextMaps.createRepairRequest,
        report: reporter.createRepairRequestResponse,
        abort: 'abortCreateRepairRequestService',
        retries,
      }),
    createShipment: (input: ShipmentInput, retries?: number) =>
      run(() => logisticsIntegration.createShipment({ input }, logger), {
        texts: logisticsErrorTextMaps.createShipment,
        report: reporter.createShipmentServiceResponse,
        abort: 'abortCreateShipmentService',
        retries,
      }),
    getShipmentDetails: (input: object, retries?: number) =>
      run(() => logisticsIntegration.getShipmentDetails({ input }), {
        report: reporter.getShipmentDetailsServiceResponse,
        abort: 'abortGetShipmentDetailsService',
        retries,
      }),
    updateRepairRequest: (input: UpdateRepairRequestInput, retries?: number) =>
      run(() => logisticsIntegration.updateRepairRequest({ input }, logger), {
        texts: logisticsErrorTextMaps.updateRepairRequest,
        report: reporter.updateRepairRequestResponse,
        abort: 'abortUpdateRepairRequest',
        retries,
      }),
  }
}

const messageOf = (error: unknown) => String(Object(error).message ?? error)
