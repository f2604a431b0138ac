import { isRecord } from '#shared'
import { VantrelEmitter } from '../emitter.ts'
import { ServiceClient } from '../service-client.ts'
import {
  type ControlAnswer,
  type ControlParameter,
  DeviceRequest,
  DeviceRequestControl,
  DeviceRequestInfo,
  DeviceRequestSettings,
  type DeviceValue,
  device,
} from '../services/device.ts'
import * as deviceCodes from '../services/device-codes.ts'

const { requests } = device

/** Names the phone; left out or empty for the one that the client reaches. */
type DeviceHandle = string | null | undefined

/** The phone's facts, its settings and what it can be asked to do, each under the code that its table gives. */
export class DeviceClient extends ServiceClient {
  static override readonly serviceName: string = device.serviceName
  static override readonly ipc = {
    DeviceRequest,
    DeviceRequestControl,
    DeviceRequestInfo,
    DeviceRequestSettings,
    ...deviceCodes,
  }

  readonly info = {
    get: (deviceHandle: DeviceHandle, values: DeviceValue[]) => this.send(requests.getInfo, values, deviceHandle),
  }

  readonly settings = {
    get: (deviceHandle: DeviceHandle, values: DeviceValue[]) => this.send(requests.getSettings, values, deviceHandle),
    set: (deviceHandle: DeviceHandle, values: DeviceValue[]) => this.send(requests.setSettings, values, deviceHandle),
  }

  readonly control = {
    execute: (deviceHandle: DeviceHandle, code: number | undefined, params: ControlParameter[] = []) => {
      if (!code) return notFound()
      const call = this.send(requests.execute, code, params, deviceHandle)
      // The phone wraps the operation's own events into the one member that every request has.
      call.middlewareEvent((next, event) => {
        if (!isRecord(event) || event.name === 'event') next(event)
        else call.getHandlersForName(String(event.name), 'event').resolver(event.data)
      })
      return call
    },
  }

  getHandle() {
    return this.send(requests.getHandle)
  }

  handleBackButtonBehavior(enabled: boolean) {
    return this.send(requests.handleBackButtonBehavior, enabled)
  }
}

function notFound() {
  const answer: ControlAnswer = {
    result: { type: 'executeCodeNotFoundResult', value: '', errorCode: deviceCodes.DeviceResponseCodes.GeneralError },
  }
  return new VantrelEmitter<ControlAnswer, { progress: unknown }>([{ name: 'progress', role: 'event' }]).callDone(
    answer,
  )
}
