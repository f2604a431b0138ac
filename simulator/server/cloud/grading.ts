/*
 * Answers with one of two fixed grades, depending on whether a question was answered with `no`.
 */
import { cloudEndpoint } from './endpoint.ts'

/** Grades phones by how many questions were answered in their favour. */
export const grading = cloudEndpoint(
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
      // No answers means no grade: `every` below would accept an empty list as flawless.
      if (answersToQuestions.length === 0) return { status: 'MISSING_ANSWERS' }
      const isFlawless = answersToQuestions.every(({ id }) => id !== 'no')
      const grade = isFlawless ? { code: 'A', displayName: 'Very good' } : { code: 'C', displayName: 'Worn' }
      // The type name lets GraphQL resolve the union; `NumericGrade` is declared but not given
      // here.
      return { status: 'OK', grade: { __typename: 'Grade', ...grade } }
    },
  },
)
