import { CloudServiceName } from '#shared'
import { record } from '../../toolkit/index.ts'

interface ServiceCall {
  input: unknown
  output?: unknown
  error?: unknown
}

/** What the trade-in service was asked, and how it answered. */
export const offerCall = (method: string) =>
  record('web_service', ({ input, output, error }: ServiceCall) => ({
    input: { input },
    output,
    error,
    type: CloudServiceName.TradeIn,
    method,
  }))

/** The answer's code is on this record alone: by it the history finds the session. */
export const finalOfferCall = {
  ...offerCall('deviceFinalOffer'),
  context({ output }: ServiceCall) {
    const { referenceCode } = Object(output) as { referenceCode?: string }
    return referenceCode ? { ReferenceCode: referenceCode } : {}
  },
}
