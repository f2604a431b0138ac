export enum GradingStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
  MissingAnswers = 'MISSING_ANSWERS',
  MoreThanOneAnswer = 'MORE_THAN_ONE_ANSWER',
  UnaskedQuestion = 'UNASKED_QUESTION',
  InvalidAnswerForQuestion = 'INVALID_ANSWER_FOR_QUESTION',
  NoPrimaryGradeForGradesCombination = 'NO_PRIMARY_GRADE_FOR_GRADES_COMBINATION',
  ProviderError = 'PROVIDER_ERROR',
}

export interface GetGradeInput {
  answersToQuestions: {
    /** Of the chosen answer, or of the test's result. */
    id: string
    questionId: string
    /** What a test has to tell besides its result, as JSON. */
    text?: string
  }[]
}
