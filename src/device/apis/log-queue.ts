import { type LogEvent, VantrelEmitter } from '#native'
import { sleep } from '#shared'
import settings from '../../../configuration/services_logging.json'

const { batchSize, flushInterval, backOff } = settings

/**
 * Brings log records to the phone's logging service in batches and in order. A full batch goes at once, a smaller one
 * after the flush interval. What the service refuses is offered again after a pause that grows with every refusal.
 */
export class LogQueue {
  private readonly waiting: { event: LogEvent; delivery: VantrelEmitter }[] = []
  private timer: ReturnType<typeof setTimeout> | undefined
  private isSending = false

  constructor(private readonly write: (events: LogEvent[]) => VantrelEmitter) {
    // The last records of a journey are often written as the customer leaves.
    globalThis.addEventListener?.('pagehide', () => this.send())
  }

  /** Done once the service has the record. */
  add(event: LogEvent): VantrelEmitter {
    const delivery = new VantrelEmitter()
    this.waiting.push({ event, delivery })
    this.plan()
    return delivery
  }

  private plan(): void {
    if (this.waiting.length >= batchSize) this.send()
    else if (this.waiting.length > 0) this.timer ??= setTimeout(() => this.send(), flushInterval)
  }

  private async send(): Promise<void> {
    clearTimeout(this.timer)
    this.timer = undefined
    if (this.isSending || this.waiting.length === 0) return

    this.isSending = true
    const batch = this.waiting.slice(0, batchSize)
    const answer = await this.deliver(batch.map(({ event }) => event))
    this.waiting.splice(0, batch.length)
    this.isSending = false
    for (const { delivery } of batch) delivery.callDone(answer)
    this.plan()
  }

  private async deliver(events: LogEvent[]): Promise<unknown> {
    for (let pause = backOff.initial; ; pause = Math.min(pause * backOff.factor, backOff.maximum)) {
      try {
        return await this.write(events).promise()
      } catch {
        await sleep(pause)
      }
    }
  }
}
