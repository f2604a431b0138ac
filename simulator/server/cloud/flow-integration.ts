/*
 * Plays the outside system with one fixed customer and stores nothing that is sent to it.
 */
import { cloudEndpoint } from './endpoint.ts'

/** An outside system that starts journeys: for one customer, whatever the context. */
export const flowIntegration = cloudEndpoint(
  `
  scalar GetFlowParametersInput
  scalar SendFlowUpdateInput
  type Query { getFlowParameters(input: GetFlowParametersInput!): FlowParameters }
  type Mutation { sendFlowUpdate(input: SendFlowUpdateInput!): FlowUpdate }
  type FlowParameters { error: Failure params: Parameters }
  type FlowUpdate { error: Failure refCode: String }
  type Failure { errorCode: String errorMessage: String }
  type Parameters {
    journeyId: String
    imei: String
    serial: String
    msisdn: String
    surname: String
    customerName: String
    customerEmail: String
    customerStatus: String
    repName: String
    repId: String
  }
`,
  {
    getFlowParameters({ input: { contextId } }: { input: { contextId?: string } }) {
      // A missing and an empty id are refused alike, inside the answer's `error` field.
      if (!contextId) return { error: { errorCode: 'BAD_PARAMS', errorMessage: 'There is no such context' } }
      const customer = { customerName: 'Robin', surname: 'Ashdown', customerEmail: 'robin@example.com' }
      // The context's id comes back as the journey's id. Fields left out here, such as `imei` or
      // `repName`, reach the app as null.
      return { params: { journeyId: contextId, msisdn: '447700900123', customerStatus: 'EXISTING', ...customer } }
    },
    // Takes the last eight digits of the clock's milliseconds, without leading zeros.
    sendFlowUpdate: () => ({ refCode: `KT${Date.now() % 1e8}` }),
  },
)
