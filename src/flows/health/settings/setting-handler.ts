import type { Device } from '#device'
import { VantrelEmitter } from '#native'
import { isRecord, sleep, whenAborted, within } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { readOr } from '../../toolkit/index.ts'

/** A reading or a setting of the phone, for whoever shows, changes or watches it by configuration. */
export interface DeviceSettingHandler<Value = unknown> {
  get(device: Device, data?: unknown): Promise<Value>
  /** Answers whether the change was made. */
  set(device: Device, value: unknown, launchFlowData?: LaunchFlowData): Promise<unknown>
  /** Tells every change until it is stopped. */
  listen?(device: Device): SettingListener
  /** Whether the app may change it. */
  canBeSet?(device: Device): Promise<boolean>
}

/** What a setting needs that is a whole flow: the page over which it runs, and that page's input. */
export interface LaunchFlowData {
  toolkit: JourneyToolkit
  input: object
}

export interface SettingListener {
  emitter: VantrelEmitter<unknown, { change: unknown }>
  stop(): void
}

/** Shows every change of the setting until the signal aborts. */
export function watchSetting(
  { listen }: DeviceSettingHandler,
  device: Device,
  show: (value: unknown) => void,
  signal: AbortSignal,
): void {
  const listener = listen?.(device)
  if (!listener) return
  listener.emitter.change(show)
  whenAborted(signal, listener.stop)
}

interface Toggle {
  read(device: Device): Promise<unknown>
  write(device: Device, isOn: boolean): PromiseLike<unknown>
  watch?(device: Device, tell: (value: unknown) => void): NativeListener
}

/**
 * What is on or off. Set to a truth value, or to one as `{ enable }`, it is like that afterwards, and anything else turns it. It
 * counts as set once the phone shows the change.
 */
export function toggle({ read, write, watch }: Toggle) {
  return {
    get: read,
    async set(device: Device, value: unknown) {
      const asked = isRecord(value) ? value.enable : value
      const isOn = typeof asked === 'boolean' ? asked : !(await read(device))
      await write(device, isOn)
      await settled(() => read(device), isOn)
      return true
    },
    canBeSet: async () => true,
    ...(watch && { listen: (device: Device) => settingListener(tell => watch(device, tell)) }),
  } satisfies DeviceSettingHandler
}

/** How long the phone may take to show a change, and the pause before it is asked again, in milliseconds. */
export const settlingTime = 3000
const pause = 200

/** Waits until the phone shows the value. One that takes longer has been asked all the same. */
export async function settled(read: () => Promise<unknown>, wanted: unknown): Promise<void> {
  const end = Date.now() + settlingTime
  const look = async () => {
    while (Date.now() < end && (await readOr(undefined, read)) !== wanted) await sleep(pause)
  }
  await within(settlingTime, look())
}

interface NativeListener {
  promise(): Promise<unknown>
  callStop(): unknown
}

export function settingListener(watch: (tell: (value: unknown) => void) => NativeListener): SettingListener {
  const emitter = new VantrelEmitter<unknown, { change: unknown }>([{ name: 'change', role: 'event' }])
  let isStopped = false
  const call = watch(value => void (isStopped || emitter.callChange(value)))
  // A phone that can't tell of changes still answers when it is asked.
  call.promise().catch(() => {})
  return {
    emitter,
    stop() {
      if (isStopped) return
      isStopped = true
      call.callStop()
    },
  }
}
