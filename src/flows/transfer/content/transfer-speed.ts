import { formatBytes } from '#shared'

/** How far apart two looks at the progress have to be to tell a speed, in milliseconds. */
const apart = 3000

const megabytes = (bytes: number) => Number.parseFloat(formatBytes(bytes, 2, 'MB'))
const atLeastOne = (value: number) => Math.max(value, 1)

/** How fast files and records come, as of the last two looks or from the beginning. */
export class TransferSpeed {
  private readonly startTime = Date.now()
  private mediaStartTime = 0
  private mediaLooks: { time: number; bytes: number }[] = []
  private batchLooks: { time: number; amount: number }[] = []
  /** What has come of files alone, and since when they are on their way. */
  private files = { bytes: 0, since: 0 }

  /** Files are on their way from now on. */
  startMedia(): void {
    this.mediaStartTime ||= Date.now()
  }

  fileBytesArrived(bytes: number): void {
    const since = this.files.since || (this.batchLooks.at(-1)?.time ?? this.startTime)
    this.files = { bytes: this.files.bytes + bytes, since }
  }

  batchArrived(amount: number): void {
    this.batchLooks = [...this.batchLooks, { time: Date.now(), amount }].slice(-2)
  }

  get secondsRunning(): number {
    return atLeastOne((Date.now() - this.startTime) / 1000)
  }

  /** In megabytes a second. */
  ofMedia(bytes: number, isAverage: boolean): number {
    const last = this.mediaLooks.at(-1)
    if (!last || Date.now() - last.time > apart) {
      this.mediaLooks = [...this.mediaLooks, { time: Date.now(), bytes }].slice(-2)
    }
    const start = this.mediaStartTime || this.batchLooks.at(-1)?.time || this.startTime
    const seconds = atLeastOne((Date.now() - start) / 1000)
    if (isAverage && bytes > 0) return (megabytes(bytes) || 1) / seconds
    const [one, other] = this.mediaLooks
    if (!one) return 0
    if (!other) return megabytes(one.bytes) / seconds
    return megabytes(other.bytes - one.bytes) / ((other.time - one.time) / 1000 || 1)
  }

  /** 0 where that can't be told: nobody knows how long files take before some of them have come. */
  secondsLeft(fileBytesLeft: number, recordsLeft: number): number {
    const { bytes, since } = this.files
    if (fileBytesLeft > 0 && bytes === 0) return 0
    const forFiles = fileBytesLeft > 0 ? (fileBytesLeft / bytes) * ((Date.now() - since) / 1000) : 0
    return forFiles + recordsLeft / this.recordsASecond
  }

  /** Before the first have come, they are taken to need no time. */
  private get recordsASecond(): number {
    const [one, other] = this.batchLooks
    if (!one) return Number.POSITIVE_INFINITY
    if (!other) return one.amount / this.secondsRunning
    return other.amount / ((other.time - one.time) / 1000 || 1)
  }
}
