import { emitterCoroutine, VantrelEmitter } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'
import { readFact } from '../model/device-value.ts'
import { refusalToOpen } from '../model/openable-address.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    host: HostApi
  }
}

export enum ConnectionState {
  Lan,
  Wifi,
  Offline,
}

const phonePlatforms = new Set(['android', 'ios', 'darwin'])
const megabyte = 1024 * 1024

/** The names that the configuration has for languages, by what phones call them. */
const languageNames: Record<string, string> = {
  en: 'english',
  eng: 'english',
  english: 'english',
  fr: 'french',
  french: 'french',
}

/** What the phone and its host app know about themselves and about their connection. */
export class HostApi extends clientApi('host', { emitters: 'all', own: ['getLocale', 'openBrowser'] }) {
  /** The phone's region, and its language as the configuration names it. */
  getLocale() {
    return emitterCoroutine(async () => {
      try {
        const { region, language } = await this._clients.host.getLocale().promise()
        return { region, language: configuredName(language) }
      } catch (cause) {
        throw new Error('Could not get locale', { cause })
      }
    })
  }

  translateLocale(language?: unknown): VantrelEmitter<string> {
    return VantrelEmitter.immediate(configuredName(language))
  }

  /** In bytes. */
  async getTotalRam(): Promise<number> {
    return Number(await readFact(this._clients, 'memoryRAMTotal')) * megabyte
  }

  /** In bytes. */
  async getCurrentAvailableRam(): Promise<number> {
    return Number(await readFact(this._clients, 'memoryRAMAvailable')) * megabyte
  }

  async getConnectionState(): Promise<ConnectionState> {
    const isOnline = await this._api.net.isConnected().promise()
    if (!isOnline) return ConnectionState.Offline
    const isWifi = await this._clients.netManager
      .isWifiConnected()
      .promise()
      .catch(() => false)
    return isWifi ? ConnectionState.Wifi : ConnectionState.Lan
  }

  /** Tells after every interval how the phone is connected, changed or not, until stopped. */
  startConnectionStateMonitor(interval: number) {
    const monitor = new VantrelEmitter<unknown, { connected: ConnectionState; disconnected: void; stop: void }>([
      { name: 'connected', role: 'event' },
      { name: 'disconnected', role: 'event' },
      { name: 'stop', role: 'notify' },
    ])
    let isStopped = false
    const timer = setInterval(async () => {
      const state = await this.getConnectionState()
      if (isStopped) return
      if (state === ConnectionState.Offline) monitor.callDisconnected()
      else monitor.callConnected(state)
    }, interval)
    return monitor.stop(() => {
      isStopped = true
      clearInterval(timer)
    })
  }

  /** Opens the address in the browser: the phone's own, or that of the computer that the app runs on. */
  openBrowser({ url }: { url: string }): VantrelEmitter {
    return emitterCoroutine(async () => {
      const refusal = refusalToOpen(url)
      if (refusal) throw refusal
      const { device = [] } = await this._clients.host.getIdentifiers().promise()
      if (!device.some(kind => phonePlatforms.has(kind))) return this._clients.host.openBrowser({ url }).promise()
      return this._api.device.control.execute('', 'browserLinking', { url }).promise()
    })
  }
}
registerApi(HostApi)

function configuredName(language: unknown): string {
  const text = typeof language === 'string' ? language : ''
  return languageNames[text.toLowerCase()] ?? text
}
