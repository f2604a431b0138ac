import { type ClientSet, failedEmitter, type OutgoingRecord, ServiceTransport, type VantrelEmitter } from '#native'

type DeviceFrameworkClient = ClientSet['deviceFramework']

/** Carries the records of one service to a phone on a cable: the computer's own framework service passes them on. */
export class FrameworkWrapperTransport extends ServiceTransport {
  static override readonly transportName = 'qorFrameworkWrapper'
  /** Why no answers come any more. */
  private end: Error | undefined

  constructor(
    private readonly deviceHandle: string,
    private readonly deviceFrameworkClient: DeviceFrameworkClient,
    connectionInfo: Record<string, unknown>,
    /** Tells every answer of the phone, whichever transport asked. */
    responses: ReturnType<DeviceFrameworkClient['registerResponseHandler']>,
  ) {
    super(connectionInfo)
    responses.response(answer => this.onResponse(answer))
    responses.always(() => {
      this.end = new Error('The phone can’t be reached over its cable any more')
      this.failRunningCalls(this.end)
    })
  }

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    if (this.end) return failedEmitter(this.end)
    return this.deviceFrameworkClient.sendRequest(this.deviceHandle, record)
  }
}
