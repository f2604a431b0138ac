import { VantrelEmitter } from './emitter.ts'
import { type OutgoingRecord, ServiceTransport } from './service-transport.ts'
// Loaded beforehand, since tests do not wait long for a client's first call.
import './service-clients.ts'
import type { ServiceRequestRecord } from './services/wire-records.ts'

/** For tests: keeps what it was given to send, and answers when the test says so. */
export class TestTransport extends ServiceTransport {
  static override readonly transportName: string = 'test'
  readonly sent: OutgoingRecord[] = []

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    this.sent.push(record)
    return VantrelEmitter.immediate(undefined)
  }

  /** The latest request. */
  get last(): ServiceRequestRecord {
    return this.sent.findLast(record => 'request' in record) as ServiceRequestRecord
  }

  /** Answers the latest request: with a member named "done" unless told otherwise. */
  answer(data?: unknown, name = 'done', role: 'done' | 'event' | 'catch' = 'done'): void {
    this.onResponse({ context: this.last.context, role, name, data })
  }
}

/** A transport that is ready to send. */
export function readyTransport(): TestTransport {
  const transport = new TestTransport()
  transport.initialize()
  return transport
}
