type Records<Value> = Record<string, Record<string, Value>>

/** Collects values by group and key, and hands them on together at an interval. */
export class RecordQueue<Value> {
  private timer: ReturnType<typeof setInterval> | undefined

  constructor(
    public queue: Records<Value> = {},
    /** In milliseconds. */
    public dequeueInterval = 500,
  ) {}

  addRecord(group: string, key: string, value: Value): boolean {
    this.queue[group] = { ...this.queue[group], [key]: value }
    return this.queue[group][key] === value
  }

  replaceRecord(queue: Records<Value>): void {
    this.queue = queue
  }

  getCurrentRecord(): Records<Value> {
    return this.queue
  }

  /** The queue has to be stopped before it is started again. */
  startRecordUpdate(callback: (queue: Records<Value>) => void): void {
    this.timer = setInterval(() => callback(this.queue), this.dequeueInterval)
  }

  stopRecordUpdate(): void {
    clearInterval(this.timer)
  }
}
