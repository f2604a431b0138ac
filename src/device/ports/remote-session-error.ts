import { CodedError, RelayErrorCode } from '#native'

export enum RemoteSessionErrorType {
  WrongSessionCode = 1,
  ConnectionError,
  InvalidApiUrl,
  InvalidServerUrl,
  GeneralError,
}

/** Why no remote phone can be reached, as port monitors report it. */
export class RemoteSessionError extends Error {
  override name = 'RemoteSessionError'

  constructor(
    message: string,
    private readonly errorType: RemoteSessionErrorType,
  ) {
    super(message)
  }

  get type(): RemoteSessionErrorType {
    return this.errorType
  }
}

const typeOf: { [Code in number]?: RemoteSessionErrorType } = {
  [RelayErrorCode.ConnectionError]: RemoteSessionErrorType.ConnectionError,
  [RelayErrorCode.InvalidCookie]: RemoteSessionErrorType.WrongSessionCode,
  [RelayErrorCode.InvalidApiUrl]: RemoteSessionErrorType.InvalidApiUrl,
  [RelayErrorCode.InvalidServerUrl]: RemoteSessionErrorType.InvalidServerUrl,
}

/** What a failure on the way to a relay room means to whoever waits for a phone, or has entered a code. */
export function toRemoteSessionError(error: unknown, code = ''): RemoteSessionError {
  const type = (error instanceof CodedError && typeOf[error.code ?? -1]) || RemoteSessionErrorType.GeneralError
  if (type === RemoteSessionErrorType.WrongSessionCode) {
    return new RemoteSessionError(code || 'Error connecting with code', type)
  }
  return new RemoteSessionError(error instanceof Error ? error.message : String(error), type)
}
