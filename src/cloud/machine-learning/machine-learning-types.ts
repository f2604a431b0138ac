export enum MachineLearningStatus {
  Ok = 'OK',
  InvalidConfiguration = 'INVALID_CONFIGURATION',
  ServerError = 'SERVER_ERROR',
  InvalidInput = 'INVALID_INPUT',
}

/** What an assistant is for. */
export enum NextActionKind {
  Promotion = 'Promotion',
}

/** What an assistant is told. */
export enum ChatInputKind {
  TestResults = 'TEST_RESULTS',
  UserMessage = 'USER_MESSAGE',
}

export interface InitSessionInput {
  deviceInfo: {
    frameworkId: string
    make?: string | undefined
    model?: string | undefined
    os?: string | undefined
    osVersion?: string | undefined
  }
  variantId: NextActionKind
}

export interface GetNextActionInput {
  sessionId: string
  variantId: NextActionKind
  message: { data: string; type: ChatInputKind }
}
