import { apiRoot } from '#device'
import type { FlowToolkit } from '#engine'
import { CodedError, UnansweredError } from '#native'
import { DocumentError, newVersion, readOr } from '#shared'
import { FailureTextKey } from './error-texts.ts'
import { RefusedByPhoneError } from './refused-by-phone.ts'

/** A failure with a meaning of its own for the customer: the caption key that tells it. */
export class ExplainedError extends Error {
  override name = 'ExplainedError'
}

/** How long a notice waits for a word on the network, in milliseconds: a second server is asked only after half of it. */
const patience = 4000

/**
 * What an error means to the customer: a caption, and what fills it. Where `${checkConnection}$` stands in the given one, that
 * asks for a look at the connection, but only if nobody answered.
 */
export async function explainFailure(error: unknown, caption: string, { tx }: Pick<FlowToolkit, 'tx'>) {
  if (error instanceof DocumentError) return { description: error.message }
  if (error instanceof RefusedByPhoneError) {
    return { title: FailureTextKey.RefusedTitle, description: FailureTextKey.Refused }
  }
  if (error instanceof ExplainedError) return { description: error.message }
  newVersion.offer()
  const checkConnection = (await isUnanswered(error)) ? tx(FailureTextKey.CheckConnection) : ''
  return { description: caption, values: { checkConnection } }
}

/** Whether nobody answered. An error that doesn't tell is judged by whether the network reaches anything. */
async function isUnanswered(error: unknown): Promise<boolean> {
  if (error instanceof UnansweredError) return true
  if (error instanceof Error && error.cause) return isUnanswered(error.cause)
  if (error instanceof CodedError) return false
  return !(await readOr(false, () => apiRoot.api.net.isConnected().promise(), patience))
}
