import type { Sent } from '#contracts'
import type { TimelineSession, TimelineViewables } from '#contracts/history'
import type { LanguageTables, Translate } from '#engine'
import { loadTimelineContent, type TimelineContent } from './timeline-content.ts'

interface GeneratorInput {
  tx: Translate
  strings(tables: LanguageTables): void
  /** "timeline" for the history itself, anything else for a report. */
  reportType: string
}

interface GenerationInput {
  timeline?: TimelineSession[] | undefined
  /** Of the report or the history, with the names of sections to show or to leave out. */
  variant?:
    | {
        journeyOverrides?:
          | { sectionsToHide?: string[] | undefined; sectionsToPresent?: string[] | undefined }
          | undefined
      }
    | undefined
  disableEligibilityDescriptions?: boolean | undefined
}

export interface TimelineViewablesGenerator {
  generate(input?: GenerationInput): { timelineViewables: Sent<TimelineViewables> }
  /** What depends on what a session holds, for each of several, by its id. */
  generateForEach(timeline: TimelineSession[]): Partial<Record<string, Sent<TimelineViewables>>>
}

/** Says how sessions are shown. The generators differ in the names that they give them. */
function generatorOf(kind: keyof TimelineContent['friendlyName']) {
  return async ({ tx, strings, reportType }: GeneratorInput): Promise<TimelineViewablesGenerator> => {
    const content = await loadTimelineContent(tx, strings, reportType)
    return {
      generate: input => ({ timelineViewables: viewablesOf(content, kind, input) }),
      generateForEach: timeline =>
        Object.fromEntries(timeline.map(session => [session.sessionInfo?.id, ownViewablesOf(content, session)])),
    }
  }
}

export const timelineViewablesGenerators = {
  repairReturn: generatorOf('troubleshoot'),
  transfer: generatorOf('transfer'),
  wipe: generatorOf('wipe'),
  flash: generatorOf('flash'),
}

function viewablesOf(
  content: TimelineContent,
  kind: keyof TimelineContent['friendlyName'],
  { timeline = [], variant, disableEligibilityDescriptions }: GenerationInput = {},
): Sent<TimelineViewables> {
  const names: { section: object; session: object; description?: object } = content.friendlyName[kind]
  const { sectionsToHide, sectionsToPresent } = variant?.journeyOverrides ?? {}
  const [first] = timeline
  const viewables = {
    dateFormat: content.dateFormat,
    sessionFriendlyName: names.session,
    descriptionFriendlyName: names.description,
    sectionFriendlyName: names.section,
    sectionsFiltering: { include: { RepairReturn: sectionsToPresent }, exclude: { RepairReturn: sectionsToHide } },
    sectionsOrder: content.sectionsOrder,
    sectionsState: content.sectionsState,
    categories: content.categories.list(),
    tests: content.categories.tests(first),
    suggestions: content.categories.suggestions(first),
    healthcheck: {
      entries: content.healthcheck.entries(),
      recommendations: content.healthcheck.recommendations(),
      description: content.healthcheck.description,
    },
    eligibility: content.eligibility({ timeline, disableDescriptions: disableEligibilityDescriptions }),
    transfer: content.transferInfo(first),
    wipe: content.wipeInfo(),
    customerInformation: content.costumerInfo(),
    storeLocatorInformation: content.storeLocatorInformation(),
    repairTicketInformation: content.repairTicketInformation(),
    shippingInformation: content.shippingInformation(),
    warrantyInformation: content.warrantyInfo(first),
    submissionOption: content.submissionInfo(),
    logisticsNotificationsUpdate: content.logisticsNotificationsInfo(first),
  }
  // Configured names may be texts or tables of texts, which the document's contract leaves open.
  return viewables as Sent<TimelineViewables>
}

/** Only what the session has something of: a history may be long. */
function ownViewablesOf(content: TimelineContent, session: TimelineSession): Sent<TimelineViewables> {
  const { categories } = content
  const { testResults, suggestions } = session.troubleshoot ?? session
  const viewables = {
    tests: categories.tests(session, testResults?.map(({ testId }) => testId) ?? []),
    suggestions: categories.suggestions(session, suggestions?.map(({ id }) => id) ?? []),
    ...(session.transferInfo && { transfer: content.transferInfo(session) }),
    ...(session.warranty && { warrantyInformation: content.warrantyInfo(session) }),
    logisticsNotificationsUpdate: content.logisticsNotificationsInfo(session),
  }
  return viewables as Sent<TimelineViewables>
}
