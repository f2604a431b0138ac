import { apiRoot, type ContextLogger, type Device } from '#device'
import {
  generateGuid,
  type JourneyExitCode,
  type JourneyStep,
  LogSeverity,
  type PopupOrigin,
  whenAborted,
} from '#shared'
import { type GatheredDeviceDetails, gatherDeviceDetails, toCloudDeviceRecord } from '../device-facts/device-details.ts'
import { type RecordTable, type RecordWriters, recordWriters } from './record-writers.ts'

/**
 * Writes a journey's business records, those that all journeys share. The logger that it is given serves the whole
 * journey; on it the reporter keeps the journey's identifier, under the names of its own contexts, until `destroy`.
 * `defineReporter` adds a journey's own records.
 */
export class JourneyReporter {
  /** Where the journey's identifier stands in the logger's context, first the journey's own name for it. */
  private readonly names: readonly string[]

  constructor(
    names: string | readonly string[] = [],
    readonly logger: ContextLogger = apiRoot.api.logging.createLogger(),
    contextValue?: string,
  ) {
    this.names = [names].flat()
    this.refreshContext(contextValue)
  }

  get ctx(): string | undefined {
    return this.names[0]
  }

  getStoreId(): unknown {
    return this.logger.getContext('StoreId')
  }

  logJourneyStart(journeyId: string, channel?: string): void {
    this.write('journey_start', { id: journeyId, utcOffset: getUtcOffsetHours() })
    this.logChannel(channel)
  }

  logJourneyEnd(reason: JourneyExitCode | string): void {
    this.write('journey_end', { reason })
  }

  logJourneySummary(status: JourneyStep): void {
    this.write('journey_summary', { status })
  }

  /** Writes a record of the phone, whose IMEI is on all later records. */
  logDeviceInfo(device: { imei?: string | undefined } | undefined, mobile_network?: object): void {
    if (device?.imei) this.addImeiContext(device.imei)
    this.write('device_info', { device, mobile_network })
  }

  deviceInfo(details?: GatheredDeviceDetails): void {
    const { device, mobile_network } = toCloudDeviceRecord(details)
    this.logDeviceInfo(device, mobile_network)
  }

  async deviceInfoFromDevice(
    device: Device,
    providerName?: string,
    noFramework?: { ios?: boolean; android?: boolean },
  ): Promise<void> {
    this.deviceInfo(await gatherDeviceDetails(device, providerName, noFramework))
  }

  channelDetails(details?: object): void {
    if (details) this.write('channel_details', details)
  }

  logChannel(channel?: string): void {
    if (channel) this.write('channel_info', { channel: [channel] })
  }

  popupInvoked(id: string, actionIds: string[], reportingName?: string, originOfClick?: PopupOrigin): void {
    this.write('popup_invoked', { id, reportingName, actionIds, originOfClick })
  }

  popupOptionSelected(
    id: string,
    actionId: string,
    actionReportingName: string | undefined,
    reportingName: string | undefined,
    originOfClick?: PopupOrigin,
    variantId?: string,
  ): void {
    this.write('popup_option_selected', {
      id,
      actionId,
      reportingName,
      actionReportingName,
      originOfClick,
      variantId,
    })
  }

  redirectEnd(actionId: string, actionReportingName?: string, cardReportingName?: string): void {
    this.write('redirect_end', {
      actionId,
      actionReportingName,
      cardReportingName: cardReportingName || 'Missing card reporting name',
    })
  }

  connectionTimeout(data: object): void {
    this.write('connection_timeout', data)
  }

  timelineInfo(data: object): void {
    this.write('timeline_info', data)
  }

  tradeInRestrictionValidation(data: object): void {
    this.write('tradein_restriction_validation', data)
  }

  addImeiContext(imei: string): void {
    this.logger.addContext({ IMEI: imei })
  }

  getImeiContext(): string | undefined {
    return this.logger.getContext('IMEI') as string | undefined
  }

  /** Without a value the context gets a new identifier. */
  addContext(key: string, value?: string): void {
    this.logger.addContext({ [key]: value || generateGuid() })
  }

  /** The journey's identifier. */
  getContext(): unknown {
    return this.ctx ? this.logger.getContext(this.ctx) : undefined
  }

  getAllContext(): object {
    return this.logger.getAllContext()
  }

  /** Begins a new journey on the same logger, or goes on with the one of this identifier. */
  refreshContext(known?: string): void {
    const identifier = known || generateGuid()
    this.logger.addFindings(Object.fromEntries(this.names.map(name => [name, identifier])))
  }

  destroy(): void {
    for (const name of this.names) this.logger.removeContext(name)
  }

  private write(type: string, data: object): void {
    this.logger.log(LogSeverity.info, type, data)
  }
}

/**
 * Makes the reporter of a journey: all that journeys share, and an operation for each record of its own.
 *
 *     const createDeviceCareReporter = defineReporter('deviceCareSessionGuid', {
 *       tileSelected: record('tile_selected', (tile: string) => ({ tile })),
 *     })
 *     const reporter = createDeviceCareReporter(input.logger, signal)
 *
 * The journey's identifier leaves the logger when the signal aborts: that of the flow, which does so however it ends. A journey
 * that the device's history shows keeps it under a second name, the type of its session: `['wipeSessionGuid', SessionType.Wipe]`.
 * One that goes on with an earlier session is given that identifier.
 */
export function defineReporter<Records extends RecordTable>(
  contextNames: string | readonly string[] | undefined,
  records: Records,
) {
  return (
    logger?: ContextLogger,
    signal?: AbortSignal,
    identifier?: string,
  ): JourneyReporter & RecordWriters<Records> => {
    const reporter = new JourneyReporter(contextNames, logger, identifier)
    if (signal) whenAborted(signal, () => reporter.destroy())
    return Object.assign(reporter, recordWriters(reporter.logger, records))
  }
}

/** How far the phone's time zone is ahead of UTC, in hours. */
export function getUtcOffsetHours(): number {
  return 0 - new Date().getTimezoneOffset() / 60
}
