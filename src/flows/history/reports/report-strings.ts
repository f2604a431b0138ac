import type { Sent } from '#contracts'
import type { ReportStrings, TimelineSession } from '#contracts/history'
import type { Translate } from '#engine'
import { fullName, TestOutcome } from '#shared'
import { translateIfDefined } from '../../toolkit/index.ts'
import { ReportTextKey as Key } from '../report-text-keys.ts'
import type { ReportConfiguration } from './report-document.ts'

/** The captions that reports of all kinds have. Names that are filled in stay the texts that they are. */
export function reportStrings(
  { intro }: ReportConfiguration,
  customerName: string | undefined,
  tx: Translate,
  session?: TimelineSession,
): Sent<ReportStrings> {
  const { about, header, footer, legendColors, operatorNotes } = intro
  const own = (key?: string) => (key ? tx(key) : undefined)
  const note = intro[session?.sessionInfo?.variant ?? '']
  const { firstName } = session?.customerInfo?.contact ?? {}
  const name = customerName || fullName({ firstName })
  return {
    subtitle: tx(Key.ReportSubtitle),
    title: tx(Key.ReportTitle),
    about: about && { description: own(about.description), title: own(about.title) },
    intro: header && { button: own(header.button), lines: header.lines.map(line => tx(line)) },
    footer: footer && {
      copyright: own(footer.copyright),
      lines: footer.lines.map(line => tx(line)),
      viewInBrowser: own(footer.viewInBrowser),
    },
    footer_message: tx(Key.FooterMessage),
    personal_note_title: tx(Key.PersonalNoteTitle, { name }),
    personal_note_body: typeof note === 'string' ? tx(note) : '',
    diagnostics_section_title: tx(Key.DiagnosticsSectionTitle),
    diagnostics_section_subtitle: tx(Key.DiagnosticsSectionSubTitle),
    colorLegendSection: legendColors && {
      title: translateIfDefined(Key.ColorLegendSectionTitle, tx),
      colors: legendColors.map(({ color, caption }) => ({ color, caption: tx(caption) })),
    },
    beforeLabel: tx(Key.OptimizationsBeforeLabel),
    afterLabel: tx(Key.OptimizationsAfterLabel),
    optimizationsSectionTitle: translateIfDefined(Key.OptimizationsSectionTitle, tx),
    operatorNotes: operatorNotes.map(({ title, body }) => ({ title: own(title), body: own(body) })),
    diagnosticsInfo: {
      totalFailedCaption: translateIfDefined(Key.DiagnosticsInfoTotalFailedCaption, tx),
      totalPassedCaption: tx(Key.DiagnosticsInfoTotalPassedCaption),
      totalRecommendationsCaption: tx(Key.DiagnosticsInfoTotalRecommendationsCaption),
      totalSkippedCaption: tx(Key.DiagnosticsInfoTotalSkippedCaption),
      totalSuggestionsCaption: tx(Key.DiagnosticsInfoTotalSuggestionsCaption),
      totalTestsCaption: tx(Key.DiagnosticsInfoTotalTestsCaption),
      totalWarningsCaption: tx(Key.DiagnosticsInfoTotalWarningsCaption),
      totalSummaryConclusionCaption: tx(Key.TotalSummaryConclusionCaption),
      totalSummaryConclusionValueCritical: tx(Key.TotalSummaryConclusionValueCritical),
      totalSummaryConclusionValueMinor: tx(Key.TotalSummaryConclusionValueMinor),
    },
    deviceInfo: {
      title: tx(Key.DeviceInfoCaptionTitle),
      caption: {
        make: tx(Key.DeviceInfoCaptionMake),
        model: tx(Key.DeviceInfoCaptionModel),
        nickname: tx(Key.DeviceInfoCaptionNickname),
        capacityGB: tx(Key.DeviceInfoCaptionCapacity),
        ramCapacity: tx(Key.DeviceInfoCaptionRamCapacity),
        osVersion: tx(Key.DeviceInfoCaptionOsVersion),
        standardIdentifiers: { imei: tx(Key.DeviceInfoCaptionIdentifierImei) },
        sim: { mobileNetwork: { carrier: tx(Key.DeviceInfoCaptionMakeSimNetworkCarrier) } },
      },
    },
    severity: {
      Blocker: tx(Key.SeverityBlocker),
      Critical: tx(Key.SeverityCritical),
      Major: tx(Key.SeverityMajor),
      Minor: tx(Key.SeverityMinor),
      None: tx(Key.SeverityNone),
    },
    test: {
      resultCaption: {
        [TestOutcome.Pass]: tx(Key.TestResultCaptionPass),
        [TestOutcome.Fail]: tx(Key.TestResultCaptionFail),
        [TestOutcome.Aborted]: tx(Key.TestResultCaptionAborted),
        [TestOutcome.Skipped]: tx(Key.TestResultCaptionSkipped),
        [TestOutcome.Error]: tx(Key.TestResultCaptionError),
        [TestOutcome.Partial]: tx(Key.TestResultCaptionPartial),
        [TestOutcome.Cancelled]: tx(Key.TestResultCaptionCancelled),
        [TestOutcome.NotSupported]: tx(Key.TestResultCaptionNotSupported),
        [TestOutcome.Timeout]: tx(Key.TestResultCaptionTimeout),
      },
      valueCaption: tx(Key.TestResultValueCaption),
    },
    staticReportBodyHtml: translateIfDefined(Key.StaticReportBodyHtml, tx),
  }
}
