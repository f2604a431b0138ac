import type { TimelineSession } from '#contracts/history'
import { registerApi, type Store } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'
import { lazily } from '../lazily.ts'
import type { DeviceTimelineSdk, GetTimelineSessionsInput, TimelineAnswer } from './device-timeline-sdk.ts'
import { createTimelineQueryEmitter, type TimelineQueryEmitter } from './timeline-query-emitter.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    deviceTimeline: DeviceTimelineApi
  }
}

export interface TimelineQueryVariables {
  input: GetTimelineSessionsInput
}

interface Following {
  internalQuery(variables: TimelineQueryVariables, emitter: TimelineQueryEmitter, realtime?: boolean): Promise<void>
  pollOpenEvent(session: TimelineSession, emitter: TimelineQueryEmitter): Promise<void>
}

/** The history of devices: a record of each journey. None of its operations fails; what can't be read is null or empty. */
export class DeviceTimelineApi extends CloudServiceApi {
  static override readonly apiName = 'deviceTimeline'
  private readonly operation = this.load(async () => (await import('./device-timeline-sdk.ts')).DeviceTimelineSdk)
  private readonly following = lazily(() => import('./follow-sessions.ts'), this)

  readonly getTimelineSessions = this.reading('GetTimelineSessions')
  readonly getDiagnosticsSessions = this.reading('GetDiagnosticsSessions')
  readonly getEligibilitySessions = this.reading('GetEligibilitySessions')
  readonly getFlashSessions = this.reading('GetFlashSessions')
  readonly getHealthcheckSessions = this.reading('GetHealthcheckSessions')
  readonly getRepairReturnSessions = this.reading('GetRepairReturnSessions')
  readonly getTradeinSessions = this.reading('GetTradeinSessions')
  readonly getTransferSessions = this.reading('GetTransferSessions')
  readonly getTroubleshootSessions = this.reading('GetTroubleshootSessions')
  readonly getWipeSessions = this.reading('GetWipeSessions')
  readonly getMinimalDiagnosticsSessions = this.reading('GetMinimalDiagnosticsSessions')
  readonly getMinimalEligibilitySessions = this.reading('GetMinimalEligibilitySessions')
  readonly getMinimalFlashSessions = this.reading('GetMinimalFlashSessions')
  readonly getMinimalHealthcheckSessions = this.reading('GetMinimalHealthcheckSessions')
  readonly getMinimalRepairReturnSessions = this.reading('GetMinimalRepairReturnSessions')
  readonly getMinimalTradeinSessions = this.reading('GetMinimalTradeinSessions')
  readonly getMinimalTransferSessions = this.reading('GetMinimalTransferSessions')
  readonly getMinimalTroubleshootSessions = this.reading('GetMinimalTroubleshootSessions')
  readonly getMinimalWipeSessions = this.reading('GetMinimalWipeSessions')

  readonly internalQuery: Following['internalQuery'] = this.following('internalQuery')
  readonly pollOpenEvent: Following['pollOpenEvent'] = this.following('pollOpenEvent')

  /** The sessions that have something to show. */
  async makeQuery(variables: TimelineQueryVariables): Promise<TimelineSession[]> {
    return (await this.following('readSessions')(variables)).sessions
  }

  /** Reads sessions once or, in real time, goes on with those that have not ended, or with the next one that begins. */
  query(variables: TimelineQueryVariables, realtime = false): TimelineQueryEmitter {
    const emitter = createTimelineQueryEmitter()
    this.internalQuery(variables, emitter, realtime).catch(error => {
      if (!emitter.destroyed) emitter.callError(error)
    })
    return emitter
  }

  /** Null where it can't be read; the next call tries again. */
  override async getConfiguration(): Promise<Store> {
    return this.orNull(super.getConfiguration()) as Promise<Store>
  }

  async getSessions<Variables, Answer>(
    request: (variables: Variables) => Promise<Answer>,
    variables: Variables,
  ): Promise<Answer | null> {
    this._debugLog(JSON.stringify(variables))
    return this.orNull(request(variables))
  }

  private reading(name: keyof typeof DeviceTimelineSdk) {
    const request = this.operation(name)
    return (variables: { input: object }): Promise<TimelineAnswer | null> => this.getSessions(request, variables)
  }

  private async orNull<Value>(reading: Promise<Value>): Promise<Value | null> {
    try {
      return await reading
    } catch (error) {
      this._debugLog('%O', error)
      return null
    }
  }
}
registerApi(DeviceTimelineApi)
