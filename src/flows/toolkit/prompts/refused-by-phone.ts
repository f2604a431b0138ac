import { toClientError } from '#native'

/** The phone would not do what the customer pressed a button for. It is told as that, and not as a bad connection. */
export class RefusedByPhoneError extends Error {
  override name = 'RefusedByPhoneError'
}

/** Changes the phone for the customer. Whatever it fails with is a refusal. */
export async function changePhone<Value>(change: () => PromiseLike<Value>): Promise<Value> {
  try {
    return await change()
  } catch (error) {
    throw new RefusedByPhoneError(toClientError(error).message, { cause: error })
  }
}
