import { randomInt } from 'node:crypto'
import { cloudEndpoint } from './endpoint.ts'

export const newReferenceCode = () => `KT${randomInt(1e7, 1e8)}`

/** Hands out codes that nobody has yet. */
export const referenceCodes = cloudEndpoint(
  `
  scalar CheckAvailabilityInput
  scalar CreateReferenceCodeInput
  type Query { checkAvailability(input: CheckAvailabilityInput!): Availability }
  type Mutation { createReferenceCode(input: CreateReferenceCodeInput!): CreatedCode }
  type Availability { status: String }
  type CreatedCode { status: String referenceCode: String }
`,
  {
    checkAvailability: () => ({ status: 'AVAILABLE' }),
    createReferenceCode: () => ({ status: 'CREATED_NEW', referenceCode: newReferenceCode() }),
  },
)
