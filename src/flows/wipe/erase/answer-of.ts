import { unlessAborted, whenAborted } from '#shared'

interface Call<Answer> {
  promise(): Promise<Answer>
  callError(error: Error): unknown
}

/** Waits for the phone's answer. What it has not been told yet ends with the journey. */
export async function answerOf<Answer>(call: Call<Answer>, signal: AbortSignal): Promise<Answer> {
  const forget = whenAborted(signal, () => void call.callError(new Error('The journey is over')))
  try {
    return await unlessAborted(signal, call.promise())
  } finally {
    forget()
  }
}
