/*
 * Plays whole eligibility journeys against a fake phone, a fake cloud and a scripted device
 * history, and checks what the customer sees and how the journey ends. Each test hands its steps
 * to check(), answers the views in the order in which they appear, and then awaits the result. The
 * history is a queue of readings, so the number of reads a flow makes decides which reading it
 * gets; a change to its timing or retries shows up here as a wrong prompt.
 */
import { expect, test, vi } from 'vitest'
import { createTimelineQueryEmitter } from '#cloud'
import type { TimelineSession } from '#contracts/history'
import { BatteryHealth } from '#device'
import { FlowExitCode } from '#shared'
import {
  answer,
  fakeApis,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { eligibilityFlow } from '../eligibility-flow.ts'

const imei = '354078122334012'
/**
 * The fake phone's second number. No recorded sale bears it, which makes it the phone that doesn't
 * match.
 */
const secondImei = '490154203237518'
const options = [{ id: 'ok', caption: 'ok' }]
const prompt = (title: string) => ({ title, options })

interface Surroundings {
  /** What each reading of the history finds; the last one again and again. */
  history?: (TimelineSession[] | 'unreadable')[]
  cloud?: object
  apis?: Parameters<typeof testDevice>[1]
}

/**
 * Without options the history is readable but empty, and the cloud has no services.
 */
async function check(steps: object[], { history = [[]], cloud = {}, apis = {} }: Surroundings = {}) {
  const device = testDevice({ OS: 'Android', IMEI: imei, IMEI2: secondImei, Make: 'Aldermoor', Model: 'AM-720' }, apis)
  Object.assign(device.api, { qorCloud: cloud })
  const documents = {
    'flows/eligibility': {
      steps: steps.map((step, order) => ({ order, ...step })),
      summary: { skipSummary: true, quoteStrings: [{ redemptionOfferType: 'STORE', currencySymbol: '£' }] },
    },
    devices: {},
  }
  fakePhone({ device, documents })
  // Copied, because the query below takes readings off the front, and the caller's array has to
  // stay whole.
  const readings = [...history]
  fakeApis({
    deviceTimeline: {
      query() {
        // The last reading is never taken off, so further reads keep finding it.
        const found = (readings.length > 1 ? readings.shift() : readings[0]) ?? []
        const answered = createTimelineQueryEmitter()
        // A failed read still ends with an empty timeline, so the failure signal alone sets it
        // apart from a history without sessions.
        return found === 'unreadable' ? answered.callReadFailed().callTimeline([]) : answered.callTimeline(found)
      },
    },
  })
  // The trade-in context holds the same id as the session that sale() builds.
  const { logger, records } = testLogger({ Tradein: 'running' })
  const deviceInfo = { make: 'Aldermoor', model: 'AM-720', capacity: 128, imei }
  return { ...runFlow(eligibilityFlow, await journeyInput({ device, logger, deviceInfo })), records }
}

/**
 * A trade-in whose final offer is 240 under the code KT1; only the price that was paid varies. The
 * initial offer of 300 is there to show that the final one is compared.
 */
const sale = (salePrice: number): TimelineSession => ({
  sessionInfo: { id: 'running', lastTime: new Date().toISOString() },
  validationResults: [
    { validationId: 'transactionValidation', result: 'Pass', value: 'T1' },
    { validationId: 'imeiValidation', result: 'Pass', value: imei },
  ],
  latestOffer: [
    { type: 'Initial', pricesByRedemptionType: [{ price: 300 }] },
    { type: 'Final', referenceCode: 'KT1', pricesByRedemptionType: [{ price: 240 }] },
  ],
  saleNotifications: [{ input: { referenceCode: 'KT1', partnerRef: 'P1', salePrice }, output: { status: 'OK' } }],
})

test('a payment is waited for until it is the one that was offered', async () => {
  const prompts = { transactionNotFound: prompt('late'), transactionPriceIsWrong: prompt('wrong') }
  // The margin of 5 around 240 accepts 235 to 245, so 100 is wrong and 238 is right.
  const step = { id: 'paid', type: 'validation', validationType: 'transaction', priceErrorMargin: 5, prompts }
  // A timeout of one second leaves room for one read per round. The empty history runs out into
  // 'late', the retry reads 100 and shows 'wrong', and the next retry reads 238 and passes.
  const customer = await check([{ ...step, transactionValidationTimeout: 1000 }], {
    history: [[], [sale(100)], [sale(238)]],
  })
  const late = await customer.sees('Prompt')
  expect(late.input.title).toBe('late')
  late.done({ optionSelected: 'retry' })
  const wrong = await customer.sees('Prompt')
  expect(wrong.input.title).toBe('wrong')
  wrong.done({ optionSelected: 'retry' })
  expect(await customer.result).toMatchObject({ data: { results: [{ id: 'paid', passed: true }] } })
})

test("a finished sale is found by the customer's code and phone, and theirs to accept", async () => {
  const code = { id: 'transactionValidation', type: 'validation', validationType: 'text' }
  const phone = { id: 'imeiValidation', type: 'validation', validationType: 'imei', queryDeviceValue: true }
  const prompts = { matchingSessionFound: prompt('found'), matchingSessionNotFound: prompt('none') }
  const match = {
    id: 'sold',
    type: 'validation',
    validationType: 'timeline',
    prompts,
    earliestSessionTimePeriod: { days: 1 },
  }
  // Answers the code prompt, the phone prompt, the error of the first, unreadable history and then
  // the question about the sale.
  const run = async (typed: string, answered: string) => {
    // The retry after the unreadable reading finds the sale, which shows that a failed read isn't
    // taken for a missing sale.
    const customer = await check([code, phone, match], { history: ['unreadable', [sale(240)]] })
    ;(await customer.sees('TextInputPrompt')).done({ value: 'KT1' })
    ;(await customer.sees('TextInputPrompt')).done({ value: typed })
    ;(await customer.sees('PromptError')).done({ optionSelected: 'retry' })
    const question = await customer.sees('Prompt')
    question.done({ optionSelected: answered })
    return { title: question.input.title, result: await customer.result }
  }
  const own = await run(imei, 'accept')
  expect(own.title).toBe('found')
  expect(own.result?.data.results.at(-1)).toMatchObject({ id: 'sold', passed: true, partnerRef: 'P1' })
  // The code is right, but the sale was recorded under the first number, so it isn't this phone's
  // sale and the journey closes whatever the answer.
  const other = await run(secondImei, 'ok')
  expect(other).toMatchObject({ title: 'none', result: { exitCode: FlowExitCode.Close } })
})

test('an offer in the middle of a check can be taken, and whoever declines it has left', async () => {
  const cloud = {
    carrierCheckDeviceInfo: async () => 'Unlocked',
    tradeInDeviceCodes: async () => ({ devices: [{ code: 'ALD' }] }),
    tradeInDeviceFinalOffer: async () => ({
      finalOffer: { pricesByRedemptionType: [{ price: 240, redemptionType: 'STORE' }] },
      referenceCode: 'KT1',
    }),
  }
  const actions = ['continue', 'decline'].map(id => ({ id, caption: id }))
  const step = { id: 'offer', type: 'Quotes', actions, declinePrompt: prompt('sure?') }
  const taken = await check([step], { cloud })
  const quotes = await taken.sees('Quotes')
  // The price is shown with the currency symbol from the summary's quoteStrings.
  expect(quotes.input).toMatchObject({ quotes: [{ value: '£240.00' }], quotesReferenceCode: { code: 'KT1' } })
  quotes.event('continue', 'continue')
  expect(await taken.result).toMatchObject({ data: { results: [{ id: 'offer', passed: true }] } })

  // Declining leads to the 'sure?' prompt first; 'abort' there is what closes the journey.
  const declined = await check([step], { cloud })
  ;(await declined.sees('Quotes')).event('decline', 'decline')
  ;(await declined.sees('Prompt')).done({ optionSelected: 'abort' })
  expect(await declined.result).toMatchObject({ exitCode: FlowExitCode.Close })
})

test('only a service that answers says that nobody buys the phone', async () => {
  const step = { id: 'wanted', type: 'validation', validationType: 'tradeinOfferAvailable' }
  const devices = [{ code: 'ALD' }]
  const initialOffers = [{ pricesByRedemptionType: [{ price: 240 }] }]
  const tradeInDeviceCodes = vi.fn(async () => ({ devices }))
  const tradeInDeviceInitialOffers = vi.fn(async () => ({ initialOffers }))
  const cloud = { carrierCheckDeviceInfo: async () => '', tradeInDeviceCodes, tradeInDeviceInitialOffers }
  vi.spyOn(console, 'error').mockReturnValue()
  // Both services fail once and then fall back to their working mocks, so the customer retries
  // twice before the offer of 240 arrives.
  tradeInDeviceCodes.mockRejectedValueOnce(new Error('down'))
  tradeInDeviceInitialOffers.mockRejectedValueOnce(new Error('down'))
  const wanted = await check([step], { cloud })
  for (const _ of ['codes', 'offers']) (await wanted.sees('PromptError')).done({ optionSelected: 'retry' })
  expect(await wanted.result).toMatchObject({ data: { results: [{ passed: true, data: { price: 240 } }] } })

  // Either kind of empty answer is a real no: the check fails without an error prompt, and the
  // journey goes on.
  for (const answer of [
    { tradeInDeviceCodes: async () => ({ devices: [] }) },
    { tradeInDeviceInitialOffers: async () => ({ initialOffers: null }) },
  ]) {
    // The later spread replaces just the one service under test.
    const unwanted = await check([step], { cloud: { ...cloud, ...answer } })
    expect(await unwanted.result).toMatchObject({ exitCode: 'continue', data: { results: [{ passed: false }] } })
  }

  // Giving up on a broken service closes the journey, unless the step says to continue on a
  // failure.
  for (const [continueOnFail, exitCode] of [
    [false, FlowExitCode.Close],
    [true, FlowExitCode.Continue],
  ]) {
    // Set anew in each round, as the rejection is used up by one call.
    tradeInDeviceCodes.mockRejectedValueOnce(new Error('down'))
    const left = await check([{ ...step, continueOnFail }], { cloud })
    ;(await left.sees('PromptError')).done({ optionSelected: 'abort' })
    expect(await left.result).toMatchObject({ exitCode })
  }
})

test('a phone tells by itself that its battery is worn, and its history has each reading', async () => {
  // Dead is not a sound state, so health fails, while 30 degrees lies within the 0 to 45 below.
  const stats = { health: BatteryHealth.Dead, temperature: 30, voltage: 4000 }
  const validations = [
    { id: 'health', type: 'health' },
    { id: 'temperature', type: 'temperature', validator: { min: 0, max: 45 } },
    { id: 'cycles', type: 'chargingCycles' },
    { id: 'misspelt', type: 'nothing' },
  ]
  const step = { id: 'battery', type: 'validation', validationType: 'test', validations }
  const customer = await check([step], { apis: { power: { getAllBatteryStats: () => answer(stats) } } })
  expect(await customer.result).toMatchObject({
    data: {
      results: [
        {
          passed: false,
          data: {
            validations: [{ result: 'fail' }, { result: 'pass', value: 30 }, { result: 'unknown' }, { result: 'fail' }],
          },
        },
      ],
    },
  })
  const ends = customer.records.filter(({ type }) => type === 'validation_end').map(({ data }) => data)
  // The checks are recorded in the order of the step, followed by the step itself. An unknown one
  // is recorded as a fail with the value -1, though it doesn't fail the step; here health and the
  // misspelt check do that.
  expect(ends).toMatchObject([
    { id: 'health', action: 'fail' },
    { id: 'temperature', action: 'pass', value: '30' },
    { id: 'cycles', action: 'fail', value: '-1' },
    { id: 'misspelt', action: 'fail', value: '' },
    { id: 'battery', action: 'fail' },
  ])
})
