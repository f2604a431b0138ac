import { expect, test } from 'vitest'
import { createEligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import type { FlowInput } from '../../journey.ts'
import {
  fakeApis,
  fakePhone,
  journeyInput,
  packagedDocument,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { repairReturnFlow } from './repair-return-flow.ts'

const passed = { exitCode: 'continue', eligibility: 'eligible', data: { results: [] } }
const skip = { useVariantForAndroid: 'Skip', useVariantForIos: 'Skip' }

/** Starts a repair, with other journeys in place of those that run within it. */
async function startRepair({
  variantId = 'quickCheck',
  overrides,
  document = {},
  parts = {},
  remembers = {},
  ...input
}: Partial<FlowInput> & {
  variantId?: string
  overrides?: object
  document?: object
  parts?: Record<string, object | undefined>
  remembers?: object
} = {}) {
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720', IMEI: '354078122334012' })
  const own = {
    strings: {},
    variants: [
      {
        id: variantId,
        journeyOverrides: {
          initialEligibilityOptions: skip,
          secondaryEligibilityOptions: skip,
          skipTimeline: true,
          ...overrides,
        },
      },
    ],
    ...document,
  }
  const documents = { devices: {}, 'flows/repairReturn': overrides ? own : packagedDocument('flows/repairReturn') }
  fakePhone({ device, documents, remembers: remembers as Record<string, unknown> })
  const ran: [flow: string, input: Record<string, unknown>][] = []
  const outcomes: typeof parts = { eligibility: passed, troubleshoot: { exitCode: 'Success' }, ...parts }
  for (const [name, outcome] of Object.entries(outcomes)) {
    registerFlow(name, async toolkit => {
      ran.push([name, toolkit.input as Record<string, unknown>])
      return outcome ?? {}
    })
  }
  const { logger, records } = testLogger()
  const customer = runFlow(repairReturnFlow, await journeyInput({ device, logger, variantId, ...input }))
  const told = (type: string) => records.filter(record => record.type === type).map(({ data }) => data)
  return { ...customer, logger, records, ran, told }
}

test('a quick check is one repair session, and leads back to where it was started', async () => {
  const summary = { data: { diagnostics: { next: {}, summary: [{}] } }, exitCode: 'Success' }
  const remembers = { runCount: 2 }
  const repair = await startRepair({ parts: { troubleshoot: summary }, remembers })
  expect(await repair.result).toEqual({ action: 'continue', isSummary: true })
  expect(repair.ran.map(([flow, { variantId }]) => [flow, variantId])).toEqual([
    ['eligibility', 'repairInitialEligibility'],
    ['troubleshoot', 'quickCheck'],
  ])
  expect(remembers).toEqual({ runCount: 3 })
  expect(repair.told('in_warranty')).toMatchObject([{ inWarranty: true, eligible: true }])
  expect(repair.told('journey_end')).toEqual([{ reason: 'Completed' }])
  expect(repair.logger.getAllContext()).not.toHaveProperty('RepairReturn')
})

test.each([
  ['goes back out of the checks', { eligibility: { exitCode: 'restart' } }, {}],
  ['goes back out of the tests', { troubleshoot: { exitCode: 'Failed' } }, { action: 'quit', isSummary: false }],
])('who %s ends the journey, which leaves nothing on the logger', async (_, parts, result) => {
  const repair = await startRepair({ parts })
  expect(await repair.result).toEqual(result)
  expect(repair.told('journey_end')).toEqual([{ reason: 'Quit' }])
  expect(Object.keys(repair.logger.getAllContext())).toEqual(['IMEI'])
})

test('a phone that is being repaired already is not taken again, nor one whose history cannot be read', async () => {
  let isDown = true
  fakeApis({
    deviceTimeline: {
      query: ({ input }: { input: { deviceFilters?: { IMEI?: string } } }) => {
        const isKnown = input.deviceFilters?.IMEI === '490154203237518'
        const emitter = {
          readFailed(listener: () => void) {
            if (isDown) listener()
            return emitter
          },
          timeline(listener: (sessions: object[]) => void) {
            listener(isKnown && !isDown ? [{ repairTicket: { output: { status: 'OK' } } }] : [])
            return emitter
          },
          error: () => emitter,
        }
        return emitter
      },
    },
  })
  const overrides = { endFlowAfterDiagnostics: true, imeiOptions: { enabled: true, validateNoOpenTickets: true } }
  const repair = await startRepair({ overrides })
  const question = await repair.sees('TextInputPrompt')
  expect(question.input.textInput.strings).toMatchObject({ defaultValue: '354078122334012' })
  question.done({ value: '490154203237518' })
  const failure = await repair.sees('PromptError')
  isDown = false
  failure.done({ optionSelected: 'retry' })
  const again = await repair.sees('TextInputPrompt')
  expect(again.input.textInput).toMatchObject({
    error: true,
    strings: { helperText: 'imei_options_imei_already_exists', defaultValue: '490154203237518' },
  })
  again.done({ value: '354078122334012' })
  expect(await repair.result).toMatchObject({ action: 'continue' })

  const left = await startRepair({ overrides })
  await left.sees('TextInputPrompt')
  left.notify('back')
  expect(await left.result).toEqual({})
  expect(left.told('journey_end')).toEqual([{ reason: 'Quit' }])
})

test('after the checks the customer is led on by what their warranty covers, and told by mail', async () => {
  const always = { type: 'always', value: true }
  const overrides = {
    outWarrantyReasonPredicates: [{ reasonId: 'water', reasonText: 'It got wet', predicate: always }],
    redirectOptions: { useVariantForAndroidOutWarranty: 'paid', useVariantForAndroidInWarranty: 'free' },
    skipTimeline: false,
  }
  const document = {
    reportOptions: {
      redirect: [
        { id: 'mail', action: 'sendEmail' },
        { id: 'shop', action: 'sendSms' },
      ],
    },
  }
  const repair = await startRepair({ overrides, document, parts: { shareReport: {}, devicetimeline: {} } })
  registerFlow('redirect', async ({ input }) => {
    const { decision, variantId } = input as unknown as FlowInput & { variantId: string }
    expect(variantId).toBe('paid')
    decision.options.redirectCard = { id: 'mail' }
    return {}
  })
  expect(await repair.result).toMatchObject({ action: 'continue' })
  expect(repair.told('in_warranty')).toMatchObject([{ inWarranty: false, outWarrantyReasonText: 'It got wet' }])
  expect(repair.ran.slice(-2)).toMatchObject([
    ['shareReport', { emailDetails: { customerName: '' }, actions: [{ action: 'sendEmail' }] }],
    ['devicetimeline', { minimalView: true, queryDevice: false, session: { numberLimit: 1 } }],
  ])
})

test.each([
  ['as typed', {}, '490154203237518'],
  [
    'as a check has found it',
    { data: { results: [{ id: 'imeiValidation', data: { imei: '356938035643809' } }] } },
    '356938035643809',
  ],
])('a phone that hides its IMEI is repaired under that, %s', async (_, checked, imei) => {
  const decision = await createEligibilityDecision(testDevice({ OS: 'Android', IMEI: '000000000000000' }))
  const eligibilityOptions = { useVariantForAndroid: 'check', useVariantForIos: 'check' }
  const repair = await startRepair({
    overrides: {
      imeiOptions: { enabled: true },
      secondaryEligibilityOptions: eligibilityOptions,
      redirectOptions: { useVariantForAndroidInWarranty: 'ways' },
    },
    parts: { eligibility: checked, redirect: {} },
    decision,
  })
  ;(await repair.sees('TextInputPrompt')).done({ value: '490154203237518' })
  await repair.result
  expect(repair.ran.at(-1)?.[0]).toBe('redirect')
  expect(decision.options.imei).toBe(imei)
})

test('where no way on is configured, the customer reads so', async () => {
  const document = { prompts: { missingRedirectVariant: { title: 'Ask us', options: [{ id: 'ok', caption: 'OK' }] } } }
  const repair = await startRepair({ overrides: {}, document })
  ;(await repair.sees('Prompt')).done({ optionSelected: 'ok' })
  expect(await repair.result).toMatchObject({ action: 'continue' })
})

test('a repair that the document lacks is a failure that says so', async () => {
  const repair = await startRepair({ variantId: 'gone' })
  await expect(repair.result).rejects.toThrow('No Variant gone')
  expect(repair.told('journey_end')).toMatchObject([{ reason: 'Error' }])
})
