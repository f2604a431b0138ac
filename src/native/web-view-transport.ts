import { failedEmitter, VantrelEmitter } from './emitter.ts'
import { type HostBridge, openHostBridge } from './host-bridge.ts'
import { type OutgoingRecord, ServiceTransport } from './service-transport.ts'

/** Carries the records of one service over the host app's bridge. */
export class WebViewTransport extends ServiceTransport {
  static override readonly transportName: string = 'webView'
  private bridge: HostBridge | undefined

  protected override initializeAsClient(): VantrelEmitter {
    return VantrelEmitter.emitifyFromAsync(async () => {
      this.bridge = await openHostBridge()
      this.bridge.onAnswer(answer => this.onResponse(answer))
    })()
  }

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    if (!this.bridge) return failedEmitter(new Error('The bridge to the phone is not open'))
    try {
      this.bridge.send(record)
      return VantrelEmitter.immediate(undefined)
    } catch (error) {
      return failedEmitter(error)
    }
  }
}
