import type { TestMessage } from '#native/services'
import { whenAborted } from '#shared'
import type { TestRunEmitter } from './run-library-tests.ts'

/** What passes between a running test and whoever asked for it, until the test is over. */
export function openTestLine(emitter: TestRunEmitter, id: string | number) {
  const over = new AbortController()
  return {
    signal: over.signal,
    close: () => over.abort(),

    on(name: string, listener: (data: unknown) => void): () => void {
      const hear = (message: TestMessage) => {
        if (message.id === id && message.name === name) listener(message.data)
      }
      emitter.testNotification(hear)
      const stop = () => void emitter.offTestNotification(hear)
      whenAborted(over.signal, stop)
      return stop
    },

    /** Interactive tests and those in the background are heard on members of their own. */
    teller: (member: 'testEvent' | 'event') => (name: string, data?: unknown) => {
      if (!over.signal.aborted) emitter.call[member]({ id, name, data })
    },
  }
}

export type TestLine = ReturnType<typeof openTestLine>
