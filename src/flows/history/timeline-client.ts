import type { TimelineIcons } from '#contracts/history'
import type { Device } from '#device'
import type { LanguageTables, Translate } from '#engine'
import { SessionStatus, sleep } from '#shared'
import { createFlowLogger, createTimeoutGuard, loadIfThere } from '../toolkit/index.ts'
import { type DeviceTimelineConfiguration, deviceTimelineDocument } from './device-timeline-document.ts'
import {
  type TimelineDeviceFilters,
  TimelineQuery,
  type TimelineQueryInput,
  timelineContextBuilder,
  walkBack,
} from './timeline-query.ts'
import { timelineStrings } from './timeline-strings.ts'
import {
  createTimelineViewablesHelper,
  type DeviceTimelineViewInput,
  type TimelineSource,
} from './timeline-viewables-helper.ts'

export interface TimelineClientOptions {
  minimalView?: boolean | undefined
  disableAccordion?: boolean | undefined
  showReportOptionsOnDevice?: boolean | undefined
  disableContinueButton?: boolean | undefined
  showDeviceInfoBlock?: boolean | undefined
}

export type TimelineClient = Awaited<ReturnType<typeof createTimelineClient>>

const log = createFlowLogger(deviceTimelineDocument.name)

/** In milliseconds: a session that began longer ago does not go on any more. */
export const longestSession = 18_000_000

/** Reads a phone's history for journeys that show it, or that go by what it says. */
export async function createTimelineClient(
  device: Device | undefined,
  tx: Translate,
  strings: (tables: LanguageTables) => void,
  options: TimelineClientOptions = {},
  variantId?: string,
) {
  const [helper, configuration] = await Promise.all([
    createTimelineViewablesHelper(tx, strings, 'timeline'),
    loadIfThere(deviceTimelineDocument),
  ])
  const variant = configuration.variants.find(({ id }) => id === variantId)
  const overrides = variant?.journeyOverrides ?? {}
  strings({ ...configuration.strings, ...overrides.overrideStrings })
  const forceContinue = Boolean(configuration.forceShowContinueButton && !options.disableContinueButton)

  const source = {
    getVariant: () => variant,
    getIcons: () => iconsOf(configuration),
    getStrings: () => timelineStrings(tx, variant),
    getAdditional: (): Partial<DeviceTimelineViewInput> => ({
      minimalView: options.minimalView ?? false,
      disableAccordion: overrides.disableAccordion ?? options.disableAccordion ?? false,
      forceShowContinueButton: overrides.forceShowContinueButton ?? forceContinue,
      showReportOptionsOnDevice: Boolean(options.showReportOptionsOnDevice || overrides.showReportOptionsOnDevice),
      showDeviceInfoBlock: Boolean(options.showDeviceInfoBlock || overrides.showDeviceInfoBlock),
      isRepairStatus: overrides.isRepairStatus ?? false,
      hidePaymentQuote: overrides.hidePaymentQuote ?? false,
      hideRegenerateWaybillButton: overrides.hideRegenerateWaybillButton ?? false,
      showWayBillNumber: overrides.showWayBillNumber ?? false,
      showReferenceId: overrides.showReferenceId ?? false,
      expandedTestAccordion: overrides.expandedTestAccordion,
      infoTestsIds: overrides.infoTestsIds,
      testOptions: overrides.testOptions?.map(({ caption, action }) => ({
        action,
        caption: caption ? tx(caption) : '',
      })),
      channels: configuration.channels,
      sessionsPerPage: configuration.sessionsPerPage,
      hideDeviceImage: configuration.hideDeviceImage ?? false,
      reportOptions: reportOptionsOf(configuration, tx),
    }),
    readTimeline: (query: TimelineQueryInput) => TimelineQuery.of(query).read(),
    /** Follows the sessions that the query names, or else the one that goes on. */
    getRealtimeTimeline: ({ device, session }: TimelineQueryInput) =>
      session?.sessionTypesIdsVariants
        ? new TimelineQuery().setSession(session).listen()
        : TimelineQuery.of({
            device,
            time: { earliest: new Date(Date.now() - longestSession).toISOString() },
            session: { ...session, states: [SessionStatus.InProgress], numberLimit: 1 },
          }).listen(),
  } satisfies TimelineSource

  const getDeviceTimelineInput = (query: TimelineQueryInput) =>
    helper.getDeviceTimelineInput(query, source, options.minimalView)

  return {
    ...source,
    getContext: (msisdn?: string, imei?: string): Promise<TimelineDeviceFilters | undefined> =>
      timelineContextBuilder.getContext(msisdn, imei, device, configuration.deviceIdentifiersFilteringOptions),
    getTimeline: (query: TimelineQueryInput) => TimelineQuery.of(query).execute(),
    getTimelineEmitter: walkBack,
    getDeviceTimelineInput,
    getTimelineViewablesSync: (sessions: Parameters<typeof helper.getTimelineViewablesSync>[0]) =>
      helper.getTimelineViewablesSync(sessions, source),
    getRealtimeUpdates: (query: TimelineQueryInput) => helper.getRealtimeUpdates(query, source),

    /** What is shown in place of a history without sessions. */
    getNoTimelinesInputInput(): DeviceTimelineViewInput {
      return {
        ...helper.getViewables(),
        strings: source.getStrings(),
        icons: source.getIcons(),
        noTimeline: {
          title: tx('no_timeline_view_title'),
          description: tx('no_timeline_view_description'),
          icon: configuration.icons.noTimelineViewIcon,
        },
        minimalView: false,
        forceShowContinueButton: forceContinue,
      }
    },

    /** Waits until there is a session to show; nothing once the time is up. */
    async waitForSession(query: TimelineQueryInput, timeoutMs: number, intervalMs: number) {
      const guard = createTimeoutGuard(timeoutMs)
      try {
        return await guard.call(async isTimeUp => {
          let input = await getDeviceTimelineInput(query)
          while (!input && !isTimeUp()) {
            await sleep(intervalMs)
            input = await getDeviceTimelineInput(query)
          }
          return input ?? undefined
        })
      } catch (error) {
        log.logError(error)
        return undefined
      }
    },
  }
}

function iconsOf({ icons }: DeviceTimelineConfiguration): TimelineIcons {
  const { resultIndication, suggestionIndication, logisticsNotification, additionalCost, copy } = icons
  const { performed, notPerformed } = suggestionIndication
  return {
    resultIndication,
    suggestionIndication: { performed, not_performed: notPerformed },
    logisticsNotification,
    additionalCost,
    copy,
  }
}

function reportOptionsOf({ reportOptions }: DeviceTimelineConfiguration, tx: Translate) {
  if (!reportOptions) return { report: [{ id: 'send_email', action: 'sendEmail', caption: 'Send Email' }] }
  const groups = Object.entries(reportOptions).map(([group, options]) => [
    group,
    options.map(({ caption, templateParameters, ...option }) => ({
      ...option,
      caption: caption ? tx(caption) : undefined,
      // The view knows it by another name than the document.
      templateMapping: templateParameters,
    })),
  ])
  return Object.fromEntries(groups) as DeviceTimelineViewInput['reportOptions']
}
