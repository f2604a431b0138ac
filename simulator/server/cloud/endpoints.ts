/*
 * Gathers the cloud's endpoints under the names by which they are looked up, and defines three
 * small ones itself. Those three keep no state and answer from their input, a random number or a
 * constant. `cloudEndpoint` checks them while the module loads, so a query added to a schema
 * without an answer stops the program from starting.
 */
import { randomInt } from 'node:crypto'
import { contentProvider } from './content-provider.ts'
import { deviceInfoProvider } from './device-info.ts'
import { type CloudEndpoint, cloudEndpoint } from './endpoint.ts'
import { remoteDiagnostics } from './remote-diagnostics.ts'
import { tradeIn, tradeInOffers } from './trade-in.ts'

/** Grades phones by how many questions were answered in their favour. */
const grading = cloudEndpoint(
  `
  scalar GetGradeInput
  type Query { getGrade(input: GetGradeInput!): GradeAnswer }
  type GradeAnswer { status: String grade: AnyGrade }
  union AnyGrade = Grade | NumericGrade
  type Grade { code: String displayName: String }
  type NumericGrade { value: Float numericScaleRange: Range }
  type Range { max: Float min: Float }
`,
  {
    getGrade({ input: { answersToQuestions = [] } }: { input: { answersToQuestions?: { id: string }[] } }) {
      // Has to come before the check below, because `every` is true for an empty list and would
      // give the best grade.
      if (answersToQuestions.length === 0) return { status: 'MISSING_ANSWERS' }
      // A single answer with the id `no` lowers the grade from A to C; other ids all count as
      // favourable.
      const isFlawless = answersToQuestions.every(({ id }) => id !== 'no')
      const grade = isFlawless ? { code: 'A', displayName: 'Very good' } : { code: 'C', displayName: 'Worn' }
      // `AnyGrade` is a union, and GraphQL needs `__typename` to tell which of its types this
      // object is.
      return { status: 'OK', grade: { __typename: 'Grade', ...grade } }
    },
  },
)

/** Hands out codes that nobody has yet. */
const referenceCodes = cloudEndpoint(
  `
  scalar CheckAvailabilityInput
  scalar CreateReferenceCodeInput
  type Query { checkAvailability(input: CheckAvailabilityInput!): Availability }
  type Mutation { createReferenceCode(input: CreateReferenceCodeInput!): CreatedCode }
  type Availability { status: String }
  type CreatedCode { status: String referenceCode: String }
`,
  {
    // The code asked about isn't looked at.
    checkAvailability: () => ({ status: 'AVAILABLE' }),
    // The upper bound is excluded, so the number runs from 10000000 to 99999999 and has eight
    // digits without padding.
    createReferenceCode: () => ({ status: 'CREATED_NEW', referenceCode: `KT${randomInt(1e7, 1e8)}` }),
  },
)

/** A catalogue of products. It knows televisions and the like; here it knows none. */
const icecat = cloudEndpoint(
  `
  scalar GetProductInput
  type Query { getProduct(input: GetProductInput!): Product }
  type Product { featureGroups: [FeatureGroup!] }
  type FeatureGroup { Features: [FeatureValue!] }
  type FeatureValue { Feature: Feature Value: String }
  type Feature { ID: String }
`,
  { getProduct: () => null },
)

/** Every endpoint of the stand-in cloud, by the last part of its address. */
export const cloudEndpoints: Record<string, CloudEndpoint | undefined> = {
  contentProvider,
  deviceInfoProvider,
  grading,
  icecat,
  referenceCodes,
  remoteDiagnostics,
  tradeIn,
  tradeInOffers,
}
