type Records = Record<string, Record<string, unknown>>

/** Collects values by group and key, and hands them on together at an interval. */
export class RecordQueue {
  private timer: ReturnType<typeof setInterval> | undefined

  constructor(
    public queue: Records = {},
    /** In milliseconds. */
    public dequeueInterval = 500,
  ) {}

  addRecord(group: string, key: string, value: unknown): boolean {
    this.queue[group] = { ...this.queue[group], [key]: value }
    return this.queue[group][key] === value
  }

  replaceRecord(queue: Records): void {
    this.queue = queue
  }

  getCurrentRecord(): Records {
    return this.queue
  }

  /** The queue has to be stopped before it is started again. */
  startRecordUpdate(callback: (queue: Records) => void): void {
    this.timer = setInterval(() => callback(this.queue), this.dequeueInterval)
  }

  stopRecordUpdate(): void {
    clearInterval(this.timer)
  }
}
