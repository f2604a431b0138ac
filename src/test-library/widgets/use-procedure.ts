import { useEffect, useEffectEvent, useState } from 'react'
import { unlessAborted, whenAborted } from '#shared'

/**
 * Runs a procedure while the test is shown, for what takes several steps: sounds one after another, key by key. Whatever
 * it holds ends with the signal. Another `run` starts it anew, and `null` ends it. If it fails, the test does.
 */
export function useProcedure(procedure: (signal: AbortSignal) => Promise<void>, run: string | number | null = 0) {
  const [failure, setFailure] = useState<{ error: unknown }>()
  const start = useEffectEvent((signal: AbortSignal) => procedure(signal))
  useEffect(() => {
    if (run === null) return
    const over = new AbortController()
    start(over.signal).catch(error => over.signal.aborted || setFailure({ error }))
    return () => over.abort()
  }, [run])
  if (failure) throw failure.error
}

/** A native call that can be ended before it is done. */
interface StoppableCall<Answer> {
  promise(): Promise<Answer>
  callStop(): unknown
}

/** Waits until the call is done. Once the signal aborts the call is told to stop, and the code behind never goes on. */
export function untilOver<Answer>(call: StoppableCall<Answer>, signal: AbortSignal): Promise<Answer> {
  whenAborted(signal, () => void call.callStop())
  return unlessAborted(signal, call.promise())
}
