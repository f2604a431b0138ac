import {
  type ClientSet,
  type ControlAnswer,
  type ControlParameter,
  DeviceRequestControlCodes,
  DeviceRequestControlExecuteCodesAssertPermissions,
  emitterCoroutine,
  type MemberDescriptor,
  VantrelEmitter,
} from '#native'
import { isRecord } from '#shared'
import { codeOf } from './coded-values.ts'
import { refusalToOpen } from './openable-address.ts'

type ControlName = keyof typeof DeviceRequestControlCodes & string
type Parameters = ControlParameter[] | Record<string, unknown>

/** Runs before a control operation. Done with false, it ends the call and the phone is not asked. */
export type ControlMiddleware = (
  deviceHandle: string | null | undefined,
  code: number,
  parameters: ControlParameter[],
) => VantrelEmitter

/** What the phone can be asked to do: open a page, run a test, ask for permissions. */
export class DeviceControlApi {
  readonly types = DeviceRequestControlCodes
  readonly executeCodes = { assertPermissions: DeviceRequestControlExecuteCodesAssertPermissions }
  readonly middleWare: Record<number, ControlMiddleware[]> = {}

  constructor(private readonly clients: ClientSet) {}

  executeMiddleware(type: ControlName | number, middleware: ControlMiddleware): void {
    const code = codeOf(this.types, type)
    if (code === undefined) return
    this.middleWare[code] ??= []
    this.middleWare[code].push(middleware)
  }

  /** Without a device handle, the phone that this API reaches does it. */
  execute(deviceHandle: string | null | undefined, type: ControlName | number, parameters: Parameters = []) {
    const code = codeOf(this.types, type)
    const list = toParameterList(parameters)
    if (code === DeviceRequestControlCodes.diagnosticsTestRun && isRecord(list[1]?.value)) {
      list[1] = { ...list[1], value: toParameterList(list[1].value) }
    }
    if (code === DeviceRequestControlCodes.browserLinking) {
      const refusal = refusalToOpen(list.find(({ key }) => key === 'url')?.value)
      if (refusal) return new VantrelEmitter<ControlAnswer, { progress: unknown }>(members).callError(refusal)
    }
    const askPhone = () => this.clients.device.control.execute(deviceHandle ?? undefined, code, list)
    const middlewares = code && this.middleWare[code]
    if (!middlewares) return askPhone()

    return emitterCoroutine<ControlAnswer, { progress: unknown }>(async chain => {
      let running: VantrelEmitter | undefined
      setTimeout(() => chain.notify(notification => void running?.callNotify(notification)))
      for (const step of middlewares) {
        running = step(deviceHandle, code, list).event(data => void chain.callEvent(data))
        const answer = await running.promise()
        // Whoever registers a middleware knows of this answer; nobody else ever meets it.
        if (answer === false) return false as unknown as ControlAnswer
      }
      const call = askPhone()
      running = call
      return call
        .event(data => void chain.callEvent(data))
        .progress(data => void chain.callProgress(data))
        .promise()
    }, members)
  }
}

const members: MemberDescriptor[] = [{ name: 'progress', role: 'event' }]

function toParameterList(parameters: Parameters): ControlParameter[] {
  if (Array.isArray(parameters)) return [...parameters]
  return Object.entries(parameters).map(([key, value]) => ({ key, value }))
}
