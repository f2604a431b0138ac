import { VantrelEmitter } from './emitter.ts'
import { type OutgoingRecord, ServiceTransport } from './service-transport.ts'

/** Holds a client's calls while it has no transport. */
export class QueueTransport extends ServiceTransport {
  static override readonly transportName = 'queue'
  private readonly queue: OutgoingRecord[] = []

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    this.queue.push(record)
    return VantrelEmitter.immediate(undefined)
  }

  /** Hands the waiting calls over, in order. The target makes its own records; notifications of waiting calls are dropped. */
  dispenseTo(target: ServiceTransport | undefined): void {
    if (!target) return
    for (const { requestData, requestPromise } of this.requestQueue.splice(0)) {
      if ('request' in requestData)
        target.request(requestData.request.command, requestData.request.data, requestPromise)
    }
    for (const record of this.queue.splice(0)) {
      if ('request' in record) target.request(record.request.command, record.request.data)
    }
  }
}
