import { type LogEvent, VantrelEmitter } from '#native'
import { sleep, within } from '#shared'
import settings from '../../../configuration/services_logging.json'

const { batchSize, flushInterval, backOff } = settings
const writeTime = 30_000

interface Waiting {
  event: LogEvent
  delivery: VantrelEmitter
}

/**
 * Brings log records to the phone's logging service in batches and in order. A full batch goes at once, a smaller one
 * after the flush interval. What the service refuses is offered again after a pause that grows with every refusal.
 */
export class LogQueue {
  private waiting: Waiting[] = []
  /** Those of them that the service has been given, and has yet to answer. */
  private underWay: Waiting[] = []
  private timer: ReturnType<typeof setTimeout> | undefined
  private isSending = false

  constructor(private readonly write: (events: LogEvent[]) => VantrelEmitter) {
    // The last records of a journey are often written as the customer leaves.
    globalThis.addEventListener?.('pagehide', () => this.sendRest())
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
    await this.sendBatch()
    this.isSending = false
    this.plan()
  }

  /** Gives the service all that it doesn't have, for there may be no later. */
  private sendRest(): void {
    const rest = this.waiting.filter(each => !this.underWay.includes(each))
    this.waiting = [...this.underWay]
    for (let sent = 0; sent < rest.length; sent += batchSize) {
      const batch = rest.slice(sent, sent + batchSize)
      this.offer(batch).catch(error => {
        for (const { delivery } of batch) delivery.callError(error)
      })
    }
  }

  /**
   * Offers the first records until the service has taken them. While it refuses, ever fewer go at once. A single one takes
   * turns with the next, and is given up when only that is taken, for it would hold up all others.
   */
  private async sendBatch(): Promise<void> {
    let size = batchSize
    let pause = backOff.initial
    let othersPass = false
    const [first] = this.waiting
    for (let refusals = 0; this.waiting[0] === first; refusals += 1) {
      const position = size === 1 && refusals % 2 === 1 && !othersPass && this.waiting.length > 1 ? 1 : 0
      const batch = this.waiting.slice(position, position + size)
      this.underWay = batch
      try {
        await this.offer(batch).finally(() => {
          this.underWay = []
        })
        this.waiting.splice(this.waiting.indexOf(batch[0] as Waiting), batch.length)
        if (position === 0) return
        othersPass = true
      } catch (error) {
        if (othersPass) {
          this.waiting.shift()?.delivery.callError(error)
          return
        }
        await sleep(pause)
        pause = Math.min(pause * backOff.factor, backOff.maximum)
        if (refusals >= 2) size = Math.ceil(batch.length / 2)
      }
    }
  }

  /** A write may get lost on its way, so that its answer never comes. */
  private async offer(batch: Waiting[]): Promise<void> {
    const written = this.write(batch.map(({ event }) => event)).promise()
    const taken = await within(
      writeTime,
      written.then(answer => ({ answer })),
    )
    if (!taken) throw new Error('The logging service does not answer')
    for (const { delivery } of batch) delivery.callDone(taken.answer)
  }
}
