import { CodedError, NotSentError, toClientError } from '#native'

/** What a cloud call failed on, for whoever tells the customer. */
export enum CloudErrorKind {
  Input = 'input',
  Configuration = 'configuration',
  Network = 'network',
  Server = 'server',
  /** The service answered with nothing. */
  Output = 'output',
}

/** The one error of the services that fail strictly. */
export class CloudServiceError extends Error {
  override name = 'CloudServiceError'
  readonly status?: CloudErrorKind | undefined
  /** Whether the customer may be offered to try again. */
  readonly retryable?: boolean | undefined

  constructor(
    message: string,
    { status, retryable, cause }: { status?: CloudErrorKind | undefined; retryable?: boolean; cause?: unknown } = {},
  ) {
    super(message, { cause })
    this.status = status
    this.retryable = retryable
  }
}

/** The service answered that it does not do what it was asked. */
export class ServiceRefusedError extends CloudServiceError {}

/** The HTTP statuses with which a caller is turned away before anything is done. */
const turnedAway: unknown[] = [400, 401, 403, 404, 429]

const causedBefore = new WeakSet<object>()

/** Waits for what a request needs. Where that fails, the service has heard nothing. */
export async function beforeRequest<Value>(needed: PromiseLike<Value>): Promise<Value> {
  try {
    return await needed
  } catch (error) {
    if (error instanceof Error) causedBefore.add(error)
    throw error
  }
}

/** Whether it is certain that nothing came of a request with this error. After any other, the service may have done what it was asked. */
export function cameToNothing(error: unknown): boolean {
  if (error instanceof ServiceRefusedError || error instanceof NotSentError) return true
  if (error instanceof CodedError && turnedAway.includes(error.code)) return true
  if (error instanceof Error && causedBefore.has(error)) return true
  return error instanceof Error && error.cause !== undefined && cameToNothing(error.cause)
}

/** Any failure as the one error of strict services; such an error stays itself. */
export function toCloudServiceError(failure: unknown): CloudServiceError {
  if (failure instanceof CloudServiceError) return failure
  return new CloudServiceError(toClientError(failure).message, { cause: failure })
}

/** What an answer with a status tells of a failure. */
export interface Refusal {
  status?: string | null
  errorMessage?: string | null
}

/** How the failures of a service's calls reach their caller. */
export interface FailurePolicy {
  /** The call itself failed. */
  failed(failure: unknown): unknown
  /** The service answered with a status that the operation does not accept. */
  refused(answer: Refusal): Error
  /** The service answered with nothing. */
  empty(operation: string): Error
}

/** Failures stay what they are. */
export const plain: FailurePolicy = {
  failed: failure => failure,
  refused: ({ status }) => new Error(status ?? ''),
  empty: operation => new Error(noOutput(operation)),
}

/** Every failure is a `CloudServiceError`, which tells its kind. */
export const strict: FailurePolicy = {
  failed: toCloudServiceError,
  refused: ({ status, errorMessage }) =>
    status
      ? new ServiceRefusedError(errorMessage || status, { status: kindByStatus[status] })
      : new CloudServiceError(errorMessage || 'The cloud service answered without a status'),
  empty: operation => new CloudServiceError(noOutput(operation), { status: CloudErrorKind.Output }),
}

const noOutput = (operation: string) => `No output from ${operation}`

const kindByStatus: Record<string, CloudErrorKind> = {
  INVALID_INPUT: CloudErrorKind.Input,
  INPUT_ERROR: CloudErrorKind.Input,
  NO_INTEGRATION_CONFIGURED: CloudErrorKind.Configuration,
  PROVIDER_ERROR: CloudErrorKind.Network,
  SERVER_ERROR: CloudErrorKind.Server,
}
