import type { Device } from '#device'
import { type JourneyStatus, whenAborted } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import type { RetailExtensionInput } from '../../store-settings.ts'
import { createJourneyStatusReporter, createPreloaderHelper } from '../../toolkit/index.ts'
import type { RetailDocument, RetailHandlerData } from '../retail-document.ts'
import { type RetailDockyraReporter, sharedRetailReporter } from '../retail-reporter.ts'
import type { ConnectionMethod } from './connection-methods.ts'
import { isAppleDevice } from './device-agent.ts'

/** What a journey starts with on a store's computer. */
export interface RetailInitInput {
  /** The phone that the tab has. */
  device?: Device | null | undefined
  handlerData?: RetailHandlerData | undefined
  tabId?: string
  boxConnected?: boolean
  /** Over the configured ways to connect, by their type. */
  dockyraConnectionMethods?: ConnectionMethod[]
  journeyId?: string | undefined
  /** Writes about the tab's phone. */
  reporter?: RetailDockyraReporter
}

/** The carrying journey's own configuration, as far as its start in a store reads it. */
export interface CarryingDocument {
  strings?: Record<string, Record<string, string>>
  prerequisites?: { virtualDevice?: { enable?: boolean } & Record<string, unknown> }
}

/**
 * One start of a journey in a store, until it has a phone that is ready for it. It holds that phone, and hears of every other
 * that is plugged in meanwhile.
 */
export class PhoneSearch {
  device: Device | undefined
  isApple = false
  boxConnected: boolean
  /** The journey goes without the store's app on this phone. */
  skipsFramework = false
  flowDocument: CarryingDocument = {}
  retail!: RetailDocument
  readonly tabId: string
  readonly handlerData: RetailHandlerData
  readonly reporter: RetailDockyraReporter
  readonly preloader: ReturnType<typeof createPreloaderHelper>
  readonly journeyStatus: (status: JourneyStatus, reason?: string) => void
  /** Plugged in, and not taken yet. */
  private arrived: Device | undefined

  constructor(
    readonly toolkit: JourneyToolkit<RetailInitInput>,
    readonly extension: RetailExtensionInput,
    initStatus: JourneyStatus,
  ) {
    const { input, event, on } = toolkit
    this.tabId = input.tabId ?? '1'
    this.handlerData = input.handlerData ?? {}
    this.reporter = input.reporter ?? sharedRetailReporter
    this.boxConnected = input.boxConnected !== false
    this.preloader = createPreloaderHelper(toolkit)
    this.journeyStatus = createJourneyStatusReporter({ event, initStatus }).journeyStatus
    on('boxConnected', isConnected => {
      this.boxConnected = isConnected
    })
    on('deviceArrival', ({ device }) => {
      this.arrived = device
    })
    on('deviceRemoval', () => {
      this.arrived = undefined
    })
  }

  hideJourneys(hideJourneysView: boolean): void {
    this.toolkit.event('updateTab', { tabId: this.tabId, data: { hideJourneysView } })
  }

  async hold(device: Device | undefined): Promise<void> {
    this.device = device
    this.isApple = await isAppleDevice(device)
    this.skipsFramework = skipsFramework(this.isApple, this.extension.noFramework, this.handlerData.noFramework)
  }

  /** The phone that has been plugged in meanwhile, or else the next one. */
  async nextDevice(signal?: AbortSignal): Promise<Device> {
    const device =
      this.arrived ??
      (await new Promise<Device>(resolve => this.toolkit.on('deviceArrival', ({ device }) => resolve(device), signal)))
    this.arrived = undefined
    return device
  }

  /** Opens or closes the tab's panel once its phone has come or gone, unless that has changed by then. */
  togglePanel(isConnected: boolean): void {
    const { devicePanel = {} } = this.handlerData
    const toggle = isConnected ? devicePanel.connectedToggle : devicePanel.disconnectedToggle
    const delay = isConnected ? devicePanel.connectedDelayMs : devicePanel.disconnectedDelayMs
    if (!toggle) return
    const timer = setTimeout(() => {
      if (Boolean(this.device) === isConnected) this.toolkit.event('toggleDevicePanel', toggle)
    }, delay ?? 0)
    whenAborted(this.toolkit.signal, () => clearTimeout(timer))
  }
}

type NoFramework = { ios: boolean; android: boolean } | undefined

/** Whether the journey goes without the store's app on such a phone: what all its starts say comes before this one. */
export function skipsFramework(isApple: boolean, ofJourney: NoFramework, ofStart: NoFramework): boolean {
  return (ofJourney ?? ofStart)?.[isApple ? 'ios' : 'android'] ?? false
}
