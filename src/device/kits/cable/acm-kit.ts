import type { ClientSet } from '#native'
import type { DeviceQueryField } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { DeviceKitNode } from '../../model/device-node.ts'
import { readModemFacts } from './acm-facts.ts'
import { CableKit } from './cable-kit.ts'

export enum AcmKitFeature {
  Write,
  Wipe,
  Query,
  SerialNumber,
}

/** A phone's modem port, which understands AT commands even where nothing else on the phone answers. */
export class AcmKit extends CableKit {
  static override readonly apiName = 'acm'

  protected readonly tests = {
    [AcmKitFeature.Write]: () => this.has('acm'),
    [AcmKitFeature.Wipe]: () => this.has('acm'),
    [AcmKitFeature.Query]: () => this.has('acm'),
    [AcmKitFeature.SerialNumber]: () => this.has('acm'),
  }

  static override isFunctional(clients: ClientSet, _node: DeviceKitNode): boolean {
    return 'acm' in clients
  }

  override get features() {
    return AcmKitFeature
  }

  override query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    return readModemFacts(this, fields)
  }

  /** Sends AT commands and answers a text for each. What the flag means is up to the computer's service. */
  write(commands: string | string[], flag = true) {
    return this._clients.acm.write(this.handleFor('acm'), [commands].flat(), flag)
  }

  /** Sends one AT command and answers its text. */
  async ask(command: string): Promise<string> {
    const [answer = ''] = await this.write([command, '']).promise()
    return answer
  }

  getSerialNumber() {
    return this._clients.acm.getSerialNumber(this.handleFor('acm'))
  }
}
