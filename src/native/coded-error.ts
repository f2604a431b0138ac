import { isRecord } from '#shared'

/** An error of the native side, of the relay or of the web, with the number that tells which. */
export class CodedError extends Error {
  override name = 'CodedError'

  constructor(
    message: string | { toString(): string },
    readonly code?: number,
  ) {
    super(message instanceof Error ? message.message : String(message))
  }
}

/** Nobody answered: the network may be gone, or whoever is at its other end. */
export class UnansweredError extends CodedError {}

/** The phone was offline from before the request began until it failed. */
export class NotSentError extends UnansweredError {}

/** The error behind an error answer of a native service, with the service's own message and code. */
export function toClientError(answer: unknown): Error {
  if (answer instanceof Error) return answer
  if (!isRecord(answer)) return new CodedError(String(answer ?? 'Unknown error'))
  const { message, error, code } = answer
  if (isRecord(error)) return toClientError(error)
  return new CodedError(String(message ?? error ?? JSON.stringify(answer)), typeof code === 'number' ? code : undefined)
}
