import { expect, test, vi } from 'vitest'
import type { TimelineSession } from '#contracts/history'
import { fakeApis, fakePhone, journeyInput, runFlow } from '../../toolkit/stage.testing.ts'
import { wipeCertificate } from './wipe-certificate-flow.ts'
import { wipeLevelOf } from './wipe-level.ts'

const wipe = (hour: number, cardsRemovalValidation?: boolean, others: object = {}): TimelineSession => ({
  __typename: 'SessionWipe',
  sessionInfo: { id: `${hour}`, state: 'Success', firstTime: `2026-03-10T${String(hour).padStart(2, '0')}:00:00.000Z` },
  wipeInfo: { wipeSucceeded: true, cardsRemovalValidation },
  ...others,
})
const cancelled: TimelineSession = { __typename: 'SessionWipe', sessionInfo: { id: 'cancelled', state: 'Cancel' } }
const withCard = { deviceInfo: { attributes: { __typename: 'MobileDeviceAttributes', sdCardPresent: true } } }
const rules = { wipeCertLevelLogicSwitchDate: '2026-03-01' }

test.each([
  ['erased twice within two hours', [wipe(12, true), wipe(11, true)], rules, 'wipe_level_3'],
  ['erased again after three hours', [wipe(12, true), wipe(9, true)], rules, 'wipe_level_2'],
  [
    'the same, where four hours will do',
    [wipe(12, true), wipe(9, true)],
    { ...rules, wipeCertLevel3MaxTimelineDistanceMs: 4 * 3_600_000 },
    'wipe_level_3',
  ],
  ['its cards left in', [wipe(12, undefined, withCard)], rules, undefined],
  [
    'the same, before the stricter rules',
    [wipe(12, undefined, withCard)],
    { wipeCertLevelLogicSwitchDate: '2026-04-01' },
    'wipe_level',
  ],
  [
    'the same, as long as they are to come',
    [wipe(12, false)],
    { wipeCertLevelLogicSwitchDate: '2999-01-01' },
    'wipe_level',
  ],
  ['a wipe that failed', [wipe(12, true, { wipeInfo: { wipeSucceeded: false } })], {}, undefined],
])('the certificate for %s', (_, sessions, rules, level) => {
  expect(wipeLevelOf(sessions, rules)).toBe(level)
})

test('one phone after another gets its certificate, or the reason why not', async () => {
  const prompt = (type: string) => ({ type, title: type, options: [{ id: 'continue' }, { id: 'dismiss' }] })
  fakePhone({
    documents: {
      'flows/timeline/deviceTimeline': {},
      'flows/shared/webShare': { prompts: ['imeiInput', 'noTimeline', 'wipeNotCertified'].map(prompt) },
    },
  })
  const asked: unknown[] = []
  const histories: Record<string, TimelineSession[]> = {
    ABC123456: [cancelled, wipe(12)],
    LOOKEDAT1: [cancelled],
    '354078122334012': [wipe(12, true, { wipeInfo: { wipeSucceeded: false } })],
  }
  const query = ({ input }: { input: { deviceFilters: Record<string, string> } }) => {
    asked.push(input.deviceFilters)
    const [identifier = ''] = Object.values(input.deviceFilters)
    const sessions = histories[identifier] ?? []
    const call = {
      readFailed: (listener: () => void) => {
        if (identifier === 'OFFLINE1') listener()
        return call
      },
      error: () => call,
      timeline: (listener: (found: TimelineSession[]) => void) => {
        listener(sessions)
        return call
      },
    }
    return call
  }
  fakeApis({ deviceTimeline: { query } })
  const journey = runFlow(wipeCertificate, await journeyInput({ context: { device: { imei: '35' } } } as object))
  const entry = await journey.sees('TextInputPrompt')
  expect(entry.input.textInput.strings?.defaultValue).toBe('35')

  entry.event('dataInput', { input: 'ABC123456', optionId: 'continue' })
  const certificate = await journey.sees('WipeCertificate')
  expect(certificate.input).toMatchObject({
    filename: 'ABC123456.certificate.pdf',
    session: { sessionInfo: { id: '12' } },
  })
  journey.notify('back', undefined)
  await vi.waitFor(() => expect(journey.shows()).toEqual(['TextInputPrompt']))

  for (const [identifier, answer] of [
    ['354078122334012', 'wipeNotCertified'],
    ['UNKNOWN1', 'noTimeline'],
    ['LOOKEDAT1', 'wipeNotCertified'],
  ] as const) {
    entry.event('dataInput', { input: identifier, optionId: 'continue' })
    const prompt = await journey.sees('Prompt')
    expect(prompt.input.title).toBe(answer)
    prompt.done({ optionSelected: 'continue' })
  }
  entry.event('dataInput', { input: 'OFFLINE1', optionId: 'continue' })
  await journey.sees('PromptError')
  journey.notify('back', undefined)
  await vi.waitFor(() => expect(journey.shows()).toEqual(['TextInputPrompt']))
  expect(asked.slice(0, 3)).toEqual([{ Serial: 'ABC123456' }, { IMEI: '354078122334012' }, { Serial: 'UNKNOWN1' }])
  entry.event('dataInput', { input: '', optionId: 'dismiss' })
  expect(await journey.result).toEqual({ exitCode: 'Success' })
})
