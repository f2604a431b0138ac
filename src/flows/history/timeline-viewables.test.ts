import { expect, test } from 'vitest'
import type { TimelineSession, TimelineViewables, TimestampedNotification } from '#contracts/history'
import { formatDate } from '#shared'
import { answer, fakeApis, runFlow } from '../toolkit/stage.testing.ts'
import { timelineViewablesGenerators } from './timeline-viewables.ts'

/** How the sessions are shown where the deployment has these documents, with captions as texts. */
async function generate(documents: Record<string, object>, timeline: TimelineSession[], reportType = 'timeline') {
  fakeApis({ configuration: { fetchStore: name => answer(documents[name]) } })
  const flow = runFlow(async ({ tx, strings, language }) => {
    language('english')
    const generator = await timelineViewablesGenerators.repairReturn({ tx, strings, reportType })
    generator.generate({ timeline })
    const { timelineViewables } = generator.generate({ timeline })
    return JSON.parse(JSON.stringify({ ...timelineViewables, each: generator.generateForEach(timeline) }))
  })
  return (await flow.result) as TimelineViewables & { each: Partial<Record<string, TimelineViewables>> }
}

test('questions stand in the order in which they are asked, and results of checks in words', async () => {
  const steps = [
    { id: 'last', type: 'question', order: 2, title: 'Is it dented?', options: [{ id: 'no', caption: 'No' }] },
    {
      id: 'form',
      type: 'manualEntry',
      order: 1,
      manualEntry: { inputFields: [{ id: 'colour', type: 'select', selectValues: [{ value: 'b', label: 'Blue' }] }] },
    },
    {
      id: 'checks',
      type: 'validation',
      validationType: 'test',
      validations: [{ id: 'battery', caption: 'Battery', resultCaption: 'Holds ${value}$ % of its charge' }],
    },
  ]
  const eligibility = {
    questions: [{ questionId: 'last' }, { questionId: 'colour' }, { questionId: 'unknown' }],
    validations: [{ validationId: 'battery', value: '81.6' }],
  }
  const viewables = await generate({ 'flows/eligibility': { steps } }, [{ eligibility }])
  expect(eligibility).toEqual({
    questions: [{ questionId: 'unknown' }, { questionId: 'colour' }, { questionId: 'last' }],
    validations: [{ validationId: 'battery', value: 'Holds 81 % of its charge' }],
  })
  expect(viewables.eligibility?.questions.map(({ questionResults }) => questionResults)).toEqual([
    [{ id: 'no', caption: 'No' }],
    [{ id: 'b', caption: 'Blue', result: 'pass' }],
  ])
  expect(viewables.eligibility?.validations.map(({ id }) => id)).toEqual(['checks', 'battery'])
})

test('tests and health checks lend the sessions their names, and may know the same category', async () => {
  const viewables = await generate(
    {
      applications_user_diagnostics: {
        categories: [{ id: 'battery', title: 'Battery', icon: 'bolt' }],
        tests: [{ id: 'level', title: 'Charge', type: 'info', testSuccessCaption: '${value / 2}$ %' }],
        suggestions: [{ id: 'tip', title: 'At ${level}$', icon: 'nas' }],
      },
      'flows/healthcheck': {
        categories: [
          {
            id: 'battery',
            panels: [
              {
                name: 'Use',
                sections: [
                  { type: 'PieChart', handler: { type: 'usage' } },
                  { type: 'Gauges', handlers: [{ type: 'batteryLevel', caption: 'Charge' }] },
                ],
              },
            ],
          },
        ],
      },
      'flows/timeline/deviceTimeline': {
        sessions: { Healthcheck: 'Check', Troubleshoot: { quick: 'Quick check' } },
      },
    },
    [
      { __typename: 'SessionTroubleshoot', testResults: [{ testId: 'level', value: 81.6 }] },
      { sessionInfo: { id: 'older' }, troubleshoot: { testResults: [{ testId: 'level', value: 20 }] } },
      { sessionInfo: { id: 'oldest' }, testResults: [{ testId: 'level' }] },
    ],
  )
  expect(viewables.each.older?.tests).toMatchObject([{ title: 'Charge', testSuccessCaption: '10 %' }])
  expect(viewables.each.oldest?.tests?.[0]?.testSuccessCaption).toBeUndefined()
  expect(viewables).toMatchObject({
    sessionFriendlyName: { Healthcheck: 'Check', Troubleshoot: { quick: 'Quick check' } },
    categories: [{ id: 'battery', title: 'Battery', categoryIcon: { icon: 'bolt', iconType: 'material' } }],
    tests: [{ title: 'Charge', testSuccessCaption: '40.8 %' }],
    suggestions: [{ icon: { icon: 'nas', iconType: 'material' }, strings: { title: 'At 81.6' } }],
    healthcheck: {
      entries: [
        { id: 'usage', caption: 'Use', type: 'PieChart' },
        { id: 'batteryLevel', caption: 'Charge', type: 'Gauges' },
      ],
    },
  })
})

test('a repair shows its latest price, which may be open though an earlier one was answered, and a transfer how much was moved', async () => {
  const strings = {
    english: {
      quote_title: '${amount}$ ${currency}$',
      transfer_files_transferred_description: '${total}$ of ${from}$, ${transferred}$',
      warranty_out_warranty_reason_water: 'It got wet',
    },
  }
  const timelineSections = { submissionOptions: { mail: { caption: 'By post' } } }
  const dataTypes = [{ type: 'images', caption: 'Photos' }]
  const dataTransfers = [{ dataType: 'Photo', totalTransferred: 3, available: 4, transferredSize: 1536 }] as const
  const quoted = (amount: number, timestamp: string, eventType: 'PAYMENT_REQUIRED' | 'PAYMENT_RECEIVED') => ({
    timestamp,
    notification: { eventType, repairQuotation: { amount, currency: 'GBP' } },
  })
  const answered = (timestamp?: string) => ({ timestamp, notification: { eventType: 'PAYMENT_RECEIVED' } }) as const
  const show = (...answers: TimestampedNotification[]) =>
    generate({ 'flows/timeline/deviceTimeline': { strings, timelineSections }, 'flows/transfer': { dataTypes } }, [
      {
        transferInfo: { dataTransfers: [...dataTransfers] },
        warranty: { outOfWarrantyReasonId: 'water', outOfWarrantyReasonText: 'Water' },
        logisticsNotificationUpdates: {
          notificationsWithTimestamps: [
            quoted(45, '2027-01-01', 'PAYMENT_REQUIRED'),
            quoted(60.5, '2027-01-02T23:00:00-05:00', 'PAYMENT_REQUIRED'),
            quoted(50, '2027-01-03T00:00:00Z', 'PAYMENT_REQUIRED'),
            ...answers,
          ],
        },
      },
    ])
  const open = await show()
  expect(open.logisticsNotificationsUpdate?.quote).toMatchObject({ title: '60.50 GBP', isAnswered: false, place: 1 })
  expect(open.transfer?.dataTypes[0]?.description.caption).toBe('3 of 4, 1.5 KB')
  expect(open.warrantyInformation?.inWarrantyResult.outWarrantyReason).toBe('It got wet')
  expect(open.submissionOption?.captions).toEqual({ mail: 'By post' })
  for (const [answer, isAnswered, place] of [
    [answered('2027-01-02'), false, 1],
    [answered('2027-01-04'), true, 1],
    [answered(), true, 1],
    // A receipt may say what was paid.
    [quoted(60.5, '2027-01-04', 'PAYMENT_RECEIVED'), true, 3],
  ] as const) {
    const { logisticsNotificationsUpdate } = await show(answer)
    expect(logisticsNotificationsUpdate?.quote).toMatchObject({ title: '60.50 GBP', isAnswered, place })
  }
})

test('without a pattern, sessions are dated as is usual', async () => {
  const { dateFormat = '' } = await generate({}, [])
  expect(formatDate(new Date(2026, 2, 2, 9, 5), dateFormat)).toBe('09:05 Mar 2, 2026')
})
