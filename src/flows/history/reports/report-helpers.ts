import type { Sent } from '#contracts'
import type {
  CategorySeverity,
  HealthcheckResult,
  ReportIcons,
  ReportStrings,
  ShareableReportInput,
  TimelineSession,
} from '#contracts/history'
import type { LanguageTables, Translate } from '#engine'
import {
  evaluateExpression,
  formatDate,
  isIsoDateString,
  type reportedSessionTypes,
  SessionType,
  sessionTime,
  TimelineSeverityLevel,
} from '#shared'
import {
  createFlowLogger,
  loadDomainConfiguration,
  translateIfDefined,
  translateOrDefault,
} from '../../toolkit/index.ts'
import { ReportTextKey as Key } from '../report-text-keys.ts'
import { TimelineQuery } from '../timeline-query.ts'
import { timelineViewablesGenerators } from '../timeline-viewables.ts'
import { type ReportConfiguration, reportDocument } from './report-document.ts'
import { reportStrings } from './report-strings.ts'

/** Which session a report is about. */
export interface SessionSelector {
  id?: string | undefined
  type: string
  variant?: string | undefined
}

/** Whom the report is for. */
export interface ReportFormat {
  customerName?: string | undefined
  storeName?: string | undefined
  language?: string | undefined
}

/** All that the report's view is opened with, and what a mail with it has besides. */
export interface ReportInput {
  report: Sent<ShareableReportInput>
  subject: Sent<string>
  /** Takes the place of the report. */
  staticReportBodyHtml?: Sent<string> | undefined
}

interface ReportHelpersInput {
  tx: Translate
  strings(tables: LanguageTables): void
  format?: ReportFormat | undefined
}

export interface ReportHelpers {
  /** Nothing where there is no session to report. */
  getReportInput(context: SessionSelector, session?: TimelineSession): Promise<ReportInput | null>
}

/** The session may be there, but the cloud can't be asked. */
export class UnreadSessionError extends Error {}

const log = createFlowLogger(reportDocument.name)

/** What the reports of all kinds are made with. */
export function createReportHelpers(reportConfig: ReportConfiguration, { format = {}, tx }: ReportHelpersInput) {
  const { icons, intro, options } = reportConfig
  const { sectionsToHide, sectionsToPresent, templateName = '' } = options
  return {
    /** What a condition of the configuration says; one that can't be read says no. */
    sandbox: (expression: string | undefined, scope: object = {}): unknown =>
      (expression && evaluateExpression(expression, { ...scope })) || false,
    getBaseConclusion(categories: CategorySeverity[], entries: HealthcheckResult[]): boolean {
      const severities: unknown[] = [
        ...categories.map(({ severityLevel }) => severityLevel),
        ...entries.map(({ severity }) => severity),
      ]
      return severities.includes(TimelineSeverityLevel.Critical) || severities.includes(TimelineSeverityLevel.Blocker)
    },
    async getTimeline({ id, type, variant }: SessionSelector): Promise<TimelineSession[]> {
      const session = { sessionTypesIdsVariants: [{ id, type: type as SessionType, variant }] }
      const { sessions, hasFailed } = await TimelineQuery.of({ session }).read()
      // That is not to say that there is no such session.
      if (hasFailed) throw new UnreadSessionError(`${type} ${id} could not be read`)
      return sessions
    },
    getIcons: (): ReportIcons => icons,
    getStrings: (session?: TimelineSession) => reportStrings(reportConfig, format.customerName, tx, session),
    getAdditional: () => ({
      isPreset: false,
      images: intro.images,
      links: intro.links,
      socialNetworks: intro.socialNetworks,
      isReportRepair: false,
      templateName,
      showHealthcheck: options.showHealthcheck,
      showConclusion: options.showConclusion,
      hideCarrier: options.hideCarrier,
      showSummary: options.showSummary,
    }),
    buildManualVariant: () => ({ id: '', title: '', journeyOverrides: { sectionsToHide, sectionsToPresent } }),
    /** What the customer is told first, with the store and the day. */
    getNote: (key: string | undefined, session: TimelineSession | undefined) =>
      key ? tx(key, { store_name: format.storeName ?? '', date: reportDate(session, tx) }) : '',
  }
}

const datePattern = (tx: Translate) => String(translateOrDefault(Key.DateFormat, 'll', tx))

/** When the session began, by the clock of where it took place. */
function reportDate(session: TimelineSession | undefined, tx: Translate): string {
  return formatDate(sessionTime(session?.sessionInfo ?? {}, 'firstTime'), datePattern(tx))
}

type Helpers = ReturnType<typeof createReportHelpers>
type Generator = Awaited<ReturnType<(typeof timelineViewablesGenerators)['wipe']>>

/** What a kind of report has of its own. */
interface Kind {
  generator: keyof typeof timelineViewablesGenerators
  describe(
    parts: { helpers: Helpers; reportConfig: ReportConfiguration; tx: Translate; generate: Generator['generate'] },
    sessions: [TimelineSession, ...TimelineSession[]],
  ): Omit<ReportInput['report'], 'timeline' | 'icons'>
  usualSubject?: string
}

function reportHelpersOf({ generator, describe, usualSubject = '' }: Kind) {
  return async (input: ReportHelpersInput): Promise<ReportHelpers> => {
    const { tx, strings } = input
    const [reportConfig, { generate }] = await Promise.all([
      loadDomainConfiguration(reportDocument),
      timelineViewablesGenerators[generator]({ tx, strings, reportType: 'email' }),
    ])
    strings(reportConfig.strings)
    const helpers = createReportHelpers(reportConfig, input)
    return {
      async getReportInput(context, session) {
        const [first, ...others] = session ? [session] : await helpers.getTimeline(context)
        if (!first) return null
        const timeline: [TimelineSession, ...TimelineSession[]] = [first, ...others]
        const report = describe({ helpers, reportConfig, tx, generate }, timeline)
        log.log(`The report of ${context.type} ${context.id} is complete`)
        return {
          // Sessions hold no captions, which is all that tells the two types apart.
          report: { ...report, timeline: timeline as Sent<TimelineSession[]>, icons: helpers.getIcons() },
          subject: tx(reportConfig.subject[context.type] ?? usualSubject),
          staticReportBodyHtml: report.strings.staticReportBodyHtml,
        }
      },
    }
  }
}

/** Of tests and health checks. */
export const createEmailReportHelpers = reportHelpersOf({
  generator: 'repairReturn',
  usualSubject: 'Email Report',
  describe({ helpers, reportConfig, generate }, timeline) {
    const [session] = timeline
    const { isPreset, showHealthcheck, templateName = '' } = reportConfig.options
    return {
      ...generate({ timeline, variant: helpers.buildManualVariant() }),
      strings: helpers.getStrings(session),
      badConclusion: helpers.getBaseConclusion(session.diagnosticsCategories ?? [], session.healthcheck ?? []),
      ...(isPreset
        ? { ...helpers.getAdditional(), isPreset: isPreset[session.sessionInfo?.variant ?? ''] ?? false }
        : { templateName, isPreset: false, showHealthcheck }),
    }
  },
})

export const createWipeReportHelpers = reportHelpersOf({
  generator: 'wipe',
  describe: ({ helpers, reportConfig, generate }, [session]) => ({
    ...generate({ variant: helpers.buildManualVariant() }),
    ...helpers.getAdditional(),
    strings: {
      ...withoutStaticBody(helpers.getStrings(session)),
      personal_note_body: helpers.getNote(reportConfig.intro.wipe, session),
    },
  }),
})

export const createTransferReportHelpers = reportHelpersOf({
  generator: 'transfer',
  describe: ({ helpers, reportConfig, generate }, timeline) => ({
    ...generate({ timeline, variant: helpers.buildManualVariant() }),
    ...helpers.getAdditional(),
    strings: {
      ...withoutStaticBody(helpers.getStrings(timeline[0])),
      personal_note_body: helpers.getNote(reportConfig.intro.transfer, timeline[0]),
    },
  }),
})

export const createRepairReturnReportHelpers = reportHelpersOf({
  generator: 'repairReturn',
  describe({ helpers, reportConfig, tx, generate }, timeline) {
    const [session] = timeline
    const { intro, options } = reportConfig
    const answers = answersOf(session, tx)
    return {
      ...generate({ timeline, disableEligibilityDescriptions: true, variant: helpers.buildManualVariant() }),
      ...helpers.getAdditional(),
      strings: repairStrings(helpers, reportConfig, session, answers, tx),
      badConclusion: helpers.getBaseConclusion(session.diagnosticsCategories ?? [], session.healthcheck ?? []),
      isReportRepair: true,
      forceShowStoreId: options.forceShowStoreId ?? false,
      reportQuestionsIds: options.reportQuestionsIds,
      nextStepsCards: intro.nextSteps.map(({ text = '', condition, icon }) => ({
        text: tx(text),
        condition: Boolean(helpers.sandbox(condition, answers)),
        icon,
      })),
    }
  },
})

function repairStrings(
  helpers: Helpers,
  { intro, options }: ReportConfiguration,
  session: TimelineSession,
  answers: Record<string, string>,
  tx: Translate,
): Sent<ReportStrings> {
  const strings = withoutStaticBody(helpers.getStrings(session))
  const { sessionInfo } = intro
  const own = (key: string | undefined) => (key ? tx(key) : '')
  const testsAmount = session.troubleshoot?.testResults?.length ?? 0
  return {
    ...strings,
    deviceInfo: { ...strings.deviceInfo, title: tx(Key.DeviceInfoCaptionTitle, answers) },
    diagnostics_section_subtitle: tx(Key.DiagnosticsSectionSubTitle, { testsAmount }),
    next_steps_section_title: tx(Key.NextStepsSectionTitle),
    account_review_section_title: tx(Key.AccountReviewSectionTitle),
    account_review_section_subtitle: tx(Key.AccountReviewSectionSubtitle),
    subtitle: tx(Key.ReportSubtitle, { date: reportDate(session, tx), ...answers }),
    personal_note_body: helpers.getNote(intro.repairReturn, session),
    sessionInfo: sessionInfo && {
      customerComplaint: own(sessionInfo.customerComplaintCaption),
      repObservation: own(sessionInfo.repObservationCaption),
      referenceCode: own(sessionInfo.referenceCodeCaption),
      sessionDate: own(sessionInfo.sessionDateCaption),
      sessionInfoSectionTitle: translateIfDefined(sessionInfo.sessionInfoSectionTitle, tx),
    },
    dynamicStrings: options.useDynamicStrings ? meaningOfAnswers(session, tx) : undefined,
  }
}

/** Only reports of tests may be replaced by a text. */
const withoutStaticBody = (strings: Sent<ReportStrings>) => ({ ...strings, staticReportBodyHtml: undefined })

/** What the customer typed, by question. Moments are written as days. */
function answersOf({ eligibility }: TimelineSession, tx: Translate): Record<string, string> {
  const answers = (eligibility?.questions ?? []).flatMap(({ questionId, answer }) => {
    const text = answer?.answerText
    if (!questionId || !text) return []
    return [[questionId, isIsoDateString(text) ? formatDate(text, datePattern(tx)) : text]]
  })
  return Object.fromEntries(answers)
}

function meaningOfAnswers({ eligibility }: TimelineSession, tx: Translate) {
  const meanings = (eligibility?.questions ?? []).flatMap(({ questionId, answer }) => {
    const key = `${questionId}_${answer?.answerId}`
    const meaning = answer && translateIfDefined(key, tx)
    return meaning ? [[key, meaning]] : []
  })
  return Object.fromEntries(meanings)
}

type CreateReportHelpers = (input: ReportHelpersInput) => Promise<ReportHelpers>

export const reportHelpersByType: Partial<Record<string, CreateReportHelpers>> = {
  [SessionType.Wipe]: createWipeReportHelpers,
  [SessionType.Troubleshoot]: createEmailReportHelpers,
  [SessionType.Healthcheck]: createEmailReportHelpers,
  [SessionType.Diagnostics]: createEmailReportHelpers,
  [SessionType.Transfer]: createTransferReportHelpers,
  [SessionType.RepairReturn]: createRepairReturnReportHelpers,
} satisfies Record<(typeof reportedSessionTypes)[number], CreateReportHelpers>
