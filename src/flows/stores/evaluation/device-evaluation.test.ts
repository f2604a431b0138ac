import { expect, test, vi } from 'vitest'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import type { JourneyFlow } from '../../journey.ts'
import { fakeApis, fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { connectHdmiDevice } from './connect-hdmi-device.ts'
import { deviceEvaluationFlow } from './device-evaluation-flow.ts'
import { matchesEntryRules } from './resolution-rules.ts'

const rule = (order: number, resolution: string, conditions: object) => ({ order, resolution, ...conditions })
const document = {
  prompts: { flowDone: { description: 'summary', options: [{ id: 'done' }] } },
  strings: { english: { summary: '${resolution}$, ${referenceCode}$' } },
  evaluationResolution: {
    back: [
      rule(9, 'customer', { skipReferenceCode: true }),
      rule(2, 'warehouse', { troubleshootResults: { allTestsPass: false }, initialEligibilityResults: [whole(true)] }),
      rule(1, 'shelf', { troubleshootResults: { allTestsPass: true }, initialEligibilityResults: [whole(true)] }),
    ],
  },
  variants: [{ id: 'back', journeyOverrides: { troubleshootFailedDecision: 'afterFailure' } }],
}

function whole(isWhole: boolean) {
  return { questionId: 'whole', optionsRelevant: [isWhole] }
}

/** Evaluates a device with these ports, of which the clerk connects as many as are asked for. */
async function evaluate({ isWhole = true, results = [['pass']], ports = 0, isDown = false, isLeft = false }) {
  const runs: string[] = []
  const device = testDevice(
    { NumberOfHDMIPorts: ports },
    {
      referenceCodes: {
        async createReferenceCode() {
          return isDown ? { status: 'SERVER_ERROR' } : { referenceCode: 'R7' }
        },
      },
    },
    { extendWithPhysicalDevice: () => true, detachPhysicalDevice: () => true },
  )
  fakePhone({ device, documents: { 'flows/deviceEvaluation': document } })
  const monitor = {
    added: (hear: (found: object) => void) => hear({ portLabel: 'hdmi1' }),
    removed() {},
    callStop() {},
  }
  fakeApis({
    deviceManager: {
      defaultDevice: device,
      getByMapping: async () => ({ getKit: () => ({ getDevicesList: () => [], monitor: () => monitor }) }),
    },
  })
  const part = (name: string, outcome: () => object) => {
    const flow = async ({ input }: { input: { variantId: string } }) => {
      runs.push(`${name} ${input.variantId}`)
      return outcome()
    }
    registerFlow(name, flow as unknown as JourneyFlow)
  }
  const answers = [{ questionId: 'whole', result: isWhole ? 'pass' : 'fail' }]
  part('eligibility', () => ({
    data: { results: [{ id: 'looks', type: 'question', passed: isWhole, data: { answers } }] },
  }))
  part('troubleshoot', () => {
    const testsResults = (results.shift() ?? []).map((result, index) => ({ id: String(index), result }))
    return { exitCode: isLeft ? 'Failed' : 'Success', data: { diagnostics: { testsResults } } }
  })
  const { logger, records } = testLogger()
  const customer = runFlow(deviceEvaluationFlow, await journeyInput({ device, logger, variantId: 'back' }))
  for (let port = 0; port < Math.min(ports, results.length); port += 1) {
    const question = await customer.sees('Prompt')
    question.done({ optionSelected: 'continue' })
  }
  if (isDown) {
    const failure = await customer.sees('PromptError')
    isDown = false
    failure.done({ optionSelected: 'retry' })
  }
  if (!isLeft) {
    const summary = await customer.sees('PromptFullScreen')
    expect(customer.events, 'read without the device').toContainEqual(['continueOnDisconnect', true])
    summary.done({ optionSelected: 'done' })
  }
  expect(await customer.result).toEqual({})
  return { runs, grade: records.find(({ type }) => type === 'grade_resolution')?.data }
}

test.each([
  ['in good shape', {}, 'shelf', ['initialEligibility', 'TVT', 'secondaryEligibility']],
  ['with a fault', { results: [['pass', 'fail']] }, 'warehouse', ['initialEligibility', 'TVT', 'afterFailure']],
  ['broken', { isWhole: false }, 'customer', ['initialEligibility', 'secondaryEligibility']],
  [
    'with two ports',
    { ports: 2, results: [['pass'], ['pass']] },
    'shelf',
    ['initialEligibility', 'TVT', 'AdditionalHDMIPort', 'secondaryEligibility'],
  ],
])('finds out what becomes of a device that is %s', async (_, device, resolution, variants) => {
  const { runs, grade } = await evaluate(device)
  expect(runs.map(run => run.split(' ')[1])).toEqual(variants)
  expect(grade).toMatchObject({ externalGradeResolution: resolution })
})

test.each([
  ['at once where it has left the last one', true],
  ['once a clerk who was asked again insists', false],
])('a television counts for its next port %s', async (_, isMoved) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const television = { portLabel: 'hdmi1' }
  const monitor = { added() {}, removed: (hear: () => void) => isMoved && hear(), callStop: vi.fn() }
  const kit = { getDevicesList: () => [television], monitor: () => monitor }
  fakeApis({ deviceManager: { getByMapping: async () => ({ getKit: () => kit }) } })
  const connectHdmi = vi.fn()
  const clerk = runFlow(toolkit => connectHdmiDevice(toolkit, 2, { connectHdmi }))
  const goOn = async () => (await clerk.sees('Prompt')).done({ optionSelected: 'continue' })
  await goOn()
  await vi.advanceTimersByTimeAsync(3000)
  if (!isMoved) await goOn()
  expect(await clerk.result).toBe(television)
  expect([connectHdmi.mock.calls.length, monitor.callStop.mock.calls.length]).toEqual([isMoved ? 1 : 2, 1])
})

test('an evaluation is not lost with a code that does not come', async () => {
  expect((await evaluate({ isDown: true })).grade).toMatchObject({ externalGradeResolution: 'shelf' })
})

test('a clerk who leaves the tests hears nothing of a grade', async () => {
  expect((await evaluate({ isLeft: true })).grade).toBeUndefined()
})

test('entries are judged by their values or by a pattern, and nothing is judged without rules', () => {
  const entries = [{ entryId: 'receipt', entryValue: 'KT-12' }]
  const rules = (more: object) => [{ entryId: 'receipt', valuesRelevant: [], regexPattern: undefined, ...more }]
  expect(matchesEntryRules(rules({ valuesRelevant: ['KT-12'] }), entries)).toBe(true)
  expect(matchesEntryRules(rules({ regexPattern: '^KT' }), entries)).toBe(true)
  expect(matchesEntryRules(rules({ valuesRelevant: ['KT'] }), entries)).toBe(false)
  expect(matchesEntryRules(undefined, entries)).toBe(false)
})
