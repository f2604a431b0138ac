import type { ReportIcons, ReportStrings, ShareableReportInput, TimelineSession } from '#contracts/history'
import { look, sessions } from '../timeline.testing.ts'

const glyph = (icon: string) => ({ icon, iconType: 'material' }) as const
/** A picture of one colour. */
const picture = (colour: string) =>
  ({
    icon: `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><circle cx="4.5" cy="4.5" r="4.5" fill="${colour}"/></svg>`)}`,
    iconType: 'uri',
  }) as const

const severity = { Blocker: 'Urgent', Critical: 'Urgent', Major: 'Important', Minor: 'Good to know', None: 'Fine' }

const strings: ReportStrings = {
  title: 'How your phone is doing',
  subtitle: 'What we checked, and what you can do about it',
  personal_note_title: 'Hello Robin,',
  personal_note_body: 'here is what we found when we checked your phone.',
  footer_message: 'Questions? We are there for you in every store.',
  diagnostics_section_title: 'Tests',
  diagnostics_section_subtitle: 'What we tested',
  beforeLabel: 'Before',
  afterLabel: 'Now',
  optimizationsSectionTitle: 'What has improved',
  operatorNotes: [{ title: 'Good to know', body: 'You can repeat the check at any time.' }],
  diagnosticsInfo: {
    totalFailedCaption: 'failed',
    totalPassedCaption: 'passed',
    totalRecommendationsCaption: 'Advice',
    totalSkippedCaption: 'skipped',
    totalSuggestionsCaption: 'to look at',
    totalTestsCaption: 'Tests',
    totalWarningsCaption: 'urgent',
    totalSummaryConclusionCaption: 'All in all',
    totalSummaryConclusionValueCritical: 'Your phone needs attention',
    totalSummaryConclusionValueMinor: 'Your phone is in good shape',
  },
  deviceInfo: {
    title: 'Your phone',
    caption: {
      make: 'Make',
      model: 'Model',
      nickname: 'Name',
      capacityGB: 'Capacity',
      ramCapacity: 'Memory',
      osVersion: 'System',
      standardIdentifiers: { imei: 'IMEI' },
      sim: { mobileNetwork: { carrier: 'Network' } },
    },
  },
  severity,
  test: { resultCaption: { 0: 'OK', 1: 'Failed', 3: 'Skipped', 7: 'Not on this phone' }, valueCaption: 'Value' },
}

const icons: ReportIcons = {
  logo: picture('#0057b8'),
  resultIndication: { testPassed: picture('#1a7f37'), testFailed: picture('#c62828'), testSkipped: glyph('redo') },
  severityIcons: ['#c62828', '#b35c00', '#1a7f37', '#1a7f37'].map(picture),
  categoryIcons: { battery: picture('#0057b8') },
  suggestionIcons: {
    suggestionIcon: glyph('lightbulb'),
    performedIcon: glyph('check_circle'),
    notPerformedIcon: glyph('pending'),
    warningsIcon: glyph('warning'),
    suggestionsIcon: glyph('tips_and_updates'),
  },
  summaryConclusionIcon: glyph('smartphone'),
}

/** All that a report may have to show of a phone. */
export const checkedPhone: TimelineSession = {
  ...sessions.troubleshoot,
  healthcheck: sessions.healthcheck.healthcheck,
  diagnosticsCategories: [
    { id: 'battery', severityLevel: 'None' },
    { id: 'storage', severityLevel: 'Critical' },
  ],
  customerInfo: { contact: { firstName: 'Robin', lastName: "O'Neill <b>" } },
}

export const reportOf = (session: TimelineSession): ShareableReportInput => ({
  timeline: [session],
  timelineViewables: {
    ...look.timelineViewables,
    dateFormat: 'D MMMM YYYY',
    sessionFriendlyName: { Diagnostics: 'Your phone at a glance', Transfer: 'Transfer' },
    sectionFriendlyName: {
      healthcheck: 'Health check',
      category_tests: 'Tests',
      suggestions: 'Advice',
      fixed_suggestions: 'done already',
      device_details: 'Your phone',
      transfer_from_caption: 'From',
      transfer_to_caption: 'To',
    },
  },
  strings,
  icons,
  showHealthcheck: true,
  showConclusion: true,
  showSummary: true,
})

/** A brand's mail about a phone. */
export const brandOf = (templateName: string): ShareableReportInput => ({
  ...reportOf(checkedPhone),
  templateName,
  presentEmail: true,
  isPreset: true,
  strings: {
    ...strings,
    intro: { lines: ['Hello Robin,', 'here is what we found when we checked your phone.'], button: 'See what helps' },
    about: { title: 'Always there for you', description: 'In the app and in every store.' },
    footer: {
      viewInBrowser: 'Read it in your browser',
      lines: ['You get this mail because you asked for it.'],
      copyright: '© Kintavo',
    },
  },
  images: {
    logo: picture('#ffb000').icon,
    profileIcon: picture('#ffffff').icon,
    introImage: './images/care-check.svg',
    arrowIcon: picture('#ffb000').icon,
  },
  links: { home: 'https://kintavo.example/', learnMoreAbout: 'https://kintavo.example/care' },
  socialNetworks: [{ url: 'https://kintavo.example/news', icon: picture('#0057b8').icon }],
})
