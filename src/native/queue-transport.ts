import { VantrelEmitter } from './emitter.ts'
import { type OutgoingRecord, ServiceTransport } from './service-transport.ts'

/** Holds a client's calls while it has no transport. */
export class QueueTransport extends ServiceTransport {
  static override readonly transportName = 'queue'
  /** What was sent although nothing carries it: somebody initialised the client before it had a transport. */
  private readonly queue: OutgoingRecord[] = []

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    this.queue.push(record)
    return VantrelEmitter.immediate(undefined)
  }

  /** Hands the waiting calls over, in order; notifications into them are dropped. The target makes records of its own. */
  dispenseTo(target: ServiceTransport | undefined): void {
    if (!target) return
    const waiting = [
      ...this.requestQueue.splice(0),
      ...this.queue.splice(0).map(record => {
        return { requestData: record, requestPromise: this.getRequestHandlerByContext(record.context) }
      }),
    ]
    for (const { requestData, requestPromise } of waiting) {
      if ('request' in requestData)
        target.request(requestData.request.command, requestData.request.data, requestPromise)
    }
  }
}
