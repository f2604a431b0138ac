/*
 * Runs the sound tests against made-up phones and checks the results they report. The phones are
 * objects of calls passed as api, or stubbed browser globals where a test uses the browser itself.
 * tryTests starts a test, seconds lets time pass, beAway stands for an interruption, and the
 * results of the run hold what was reported. Params that narrow the random number to a single
 * value make the right answer known beforehand.
 */
import { fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { beAway, seconds, tryTests } from '../../try-test.testing.tsx'
import { AudioTest, VibrationTest } from './beeps/audio-test.tsx'
import { AudioTestV2, VibrationTestV2 } from './beeps/audio-test-v2.tsx'
import { drawOptions } from './beeps/draw-options.ts'
import { MicrophoneTest } from './microphone/microphone-test.tsx'

const { Pass, Fail, Skipped, NotSupported, Aborted } = TestResultCode

beforeEach(() => {
  vi.useFakeTimers()
})

/** A phone whose tones last a second and can be stopped. */
function phoneThatBeeps() {
  // Tones stay in the list after they end, so its length is the number ever started.
  const tones: { isPlaying: boolean }[] = []
  const playToneLoudspeaker = vi.fn(() => {
    const tone = { isPlaying: true }
    tones.push(tone)
    const call = new VantrelEmitter<void, { stop: unknown }>([{ name: 'stop', role: 'notify' }])
    const end = () => {
      tone.isPlaying = false
    }
    call.stop(end)
    // A stopped tone still comes here after its second; ending it again changes nothing.
    setTimeout(() => {
      end()
      call.callDone()
    }, 1000)
    return call
  })
  return { tones, api: { audio: { playToneLoudspeaker } } }
}

test('who counts right has passed, who miscounts has failed, and who asks for it hears the same again', async () => {
  for (const [isRight, result] of [
    [true, Pass],
    [false, Fail],
  ] as const) {
    const { tones, api } = phoneThatBeeps()
    const run = tryTests({ AudioTest }, { params: { skipTestPassNotification: true }, api })
    await seconds(10)
    // The number is drawn by chance, so it is taken from what the phone has played.
    const count = tones.length
    const hasFocus = () => document.activeElement?.textContent === 'How many beeps did you hear?'
    expect(hasFocus()).toBe(true)
    fireEvent.click(screen.getByText('Retry'))
    await seconds(10)
    expect(hasFocus()).toBe(true)
    // The list goes on growing over a retry: 3 beeps heard twice make 6.
    expect(tones.length).toBe(2 * count)
    // Buttons that have no pressed state at all are left out by this filter, which narrows the
    // list to the answers.
    const options = screen.getAllByRole('button', { pressed: false })
    // With 3 beeps, the right run takes the option 3, and the wrong one takes the first option
    // that is not 3.
    const chosen = options.find(({ textContent }) => (textContent === String(count)) === isRight)
    fireEvent.click(chosen as HTMLElement)
    fireEvent.click(screen.getByText('Continue'))
    expect(await run.results).toMatchObject([{ result, metaData: {} }])
    expect(run.told.map(({ name }) => name)).toContain('retry')
  }
})

test('a skipped tone falls silent, and none follows', async () => {
  const { tones, api } = phoneThatBeeps()
  // Four tones are due, so a list that still holds one after the skip shows that the others were
  // dropped.
  const run = tryTests({ AudioTest }, { api, params: { randomNumberRange: { min: 4, max: 4 } } })
  await seconds(1.5)
  expect(tones).toEqual([{ isPlaying: true }])
  fireEvent.click(screen.getByText('Skip'))
  await seconds(5)
  expect(tones).toEqual([{ isPlaying: false }])
  expect(await run.results).toMatchObject([{ result: Skipped }])
})

test('no answer fails in the 41st second, and a tap alone is an answer in the newer look', async () => {
  const { api } = phoneThatBeeps()
  const params = { skipTestPassNotification: true, audioSource: 'none', waitTimeBeforeStartPlaying: 0 }
  const late = tryTests({ AudioTest }, { api, params })
  const result = vi.fn()
  // Not awaited, so that the test can also see that there is no result yet.
  void late.results.then(result)
  await seconds(40)
  expect(result).not.toHaveBeenCalled()
  await seconds(2)
  // From the outside in: the calls, the arguments of the first, and the list of results in it.
  expect(result.mock.calls).toMatchObject([[[{ result: Fail }]]])

  const tapped = tryTests({ AudioTestV2 }, { api, params: { ...params, randomNumberRange: { min: 3, max: 3 } } })
  await seconds(1)
  expect(document.activeElement?.textContent).toBe('Ear speaker check')
  fireEvent.click(screen.getByText('3'))
  expect(await tapped.results).toMatchObject([{ result: Pass }])
})

test('a phone without a motor has no vibrations to count, and one without an ear speaker no beeps there', async () => {
  const vibration = tryTests({ VibrationTest }, { api: { audio: { isVibratorAvailable: async () => false } } })
  await seconds(1)
  expect(await vibration.results).toMatchObject([{ result: NotSupported }])
  for (const [refusal, result] of [
    ['notSupported', NotSupported],
    ['busy', Aborted],
  ] as const) {
    const call = { promise: () => Promise.reject(new Error(refusal)), callStop() {} }
    const audio = { playToneEarpiece: () => call }
    const run = tryTests({ AudioTest }, { params: { audioSource: 'earpiece' }, api: { audio } })
    await seconds(2)
    expect(await run.results).toMatchObject([{ result }])
  }
})

test('vibrations that a call has ended begin anew after it, to be counted', async () => {
  const vibrate = vi.fn((_: unknown) => true)
  vi.stubGlobal('navigator', { ...navigator, vibrate })
  const params = {
    randomNumberRange: { min: 3, max: 3 },
    waitTimeBeforeStartPlaying: 0,
    skipTestPassNotification: true,
  }
  const audio = { isVibratorAvailable: async () => true, isSilentSwitchOn: async () => false }
  const run = tryTests({ VibrationTestV2 }, { params, api: { audio } })
  await seconds(1)
  await beAway(true)
  await seconds(60)
  expect(screen.queryByText('3')).toBe(null)
  await beAway(false)
  await seconds(10)
  // A pattern of 0 only stops the motor, so it is left out. What remains is one pattern before the
  // call and one after it.
  expect(vibrate.mock.calls.filter(([pattern]) => pattern !== 0)).toHaveLength(2)
  fireEvent.click(screen.getByText('3'))
  expect(await run.results).toMatchObject([{ result: Pass }])
})

test('whoever can not switch the sound on can leave', async () => {
  const audio = { isVibratorAvailable: async () => true, isSilentSwitchOn: async () => true }
  const run = tryTests({ VibrationTestV2 }, { api: { audio } })
  await seconds(3)
  expect(screen.getByText('Mute Mode Detected')).toBeTruthy()
  fireEvent.click(screen.getByText('Skip'))
  expect(await run.results).toMatchObject([{ result: Skipped }])
})

/**
 * The name tells the refusals of getUserMedia apart: NotAllowedError for a denied permission,
 * NotReadableError for a device that does not open.
 */
const refusal = (name: string) => () => Promise.reject(Object.assign(new Error('No microphone'), { name }))
const noAnswer = () => new Promise<never>(() => {})

// The columns are the reason, getUserMedia, whether skipping is allowed and whether a Fail is due
// within 100 seconds. The cases without one stay undecided.
test.each([
  ['nobody answers the question for permission', noAnswer, true, false],
  ['nobody answers it, and the test has to be done', noAnswer, false, true],
  ['the customer refuses', refusal('NotAllowedError'), false, false],
  ['the page has no way to any', undefined, false, false],
  ['it does not open', refusal('NotReadableError'), true, true],
  ['headphones stay plugged in', async () => ({ getTracks: () => [] }), true, false],
])('a microphone that was never listened to, since %s', async (_, getUserMedia, allowSkip, fails) => {
  // The case without getUserMedia stubs the global itself as undefined, not as an object that
  // lacks it.
  vi.stubGlobal('qorMediaDevices', getUserMedia && { getUserMedia })
  const changes = ['headphoneStateChanged', 'stop'].map(name => ({ name, role: 'event' }) as const)
  const audio = {
    isHeadphoneConnected: async () => true,
    listenToHeadphonesStateChanges: () => new VantrelEmitter(changes),
  }
  const run = tryTests({ MicrophoneTest }, { params: { allowSkip, skipTestPassNotification: true }, api: { audio } })
  const result = vi.fn()
  void run.results.then(result)
  await seconds(100)
  expect(result.mock.calls).toMatchObject(fails ? [[[{ result: Fail }]]] : [])
  run.abort()
})

test('nobody is listened to during a call, and the same attempt begins anew after it', async () => {
  const streams: { isOpen: boolean }[] = []
  const getUserMedia = async () => {
    const stream = { isOpen: true }
    streams.push(stream)
    const stop = () => {
      stream.isOpen = false
    }
    return { getTracks: () => [{ stop }] }
  }
  // Read anew by each call of the stubbed analyser, so raising it later makes the next reading
  // loud.
  let level = 0
  vi.stubGlobal('qorMediaDevices', { getUserMedia, enumerateDevices: async () => [] })
  vi.stubGlobal(
    'AudioContext',
    class {
      resume() {}
      close() {}
      createMediaStreamSource = () => ({ connect() {} })
    },
  )
  vi.stubGlobal(
    'AnalyserNode',
    class {
      frequencyBinCount = 1
      getByteFrequencyData = (reading: Uint8Array) => reading.fill(level)
    },
  )
  const api = { deviceManager: { defaultDevice: { query: async () => ({}) } } }
  const run = tryTests({ MicrophoneTest }, { params: { skipTestPassNotification: true }, api })
  // All but the last second of it.
  await seconds(40)
  expect(streams.at(-1)).toEqual({ isOpen: true })
  await beAway(true)
  await seconds(100)
  // Every stream ever opened is looked at, not only the last: none may stay open during the call.
  expect(streams.filter(({ isOpen }) => isOpen)).toEqual([])
  await beAway(false)
  // Together with the 40 seconds before the call this is longer than an attempt lasts, so the time
  // must have started afresh.
  await seconds(40)
  expect(streams.at(-1)).toEqual({ isOpen: true })
  level = 255
  await seconds(1)
  // The interrupted attempt has counted neither way: 0 failed and 1 passed.
  expect(await run.results).toMatchObject([{ result: Pass, metaData: { failedMicrophones: 0, passMicrophones: 1 } }])
})

test('the right number is always among the options', () => {
  const range = { randomNumberRange: { min: 1, max: 5 }, numberOfOptions: 4 }
  for (let right = 1; right <= 5; right += 1) {
    // The draw is random, so each right number is tried 50 times, 250 draws in all. A set as large
    // as the list shows that no number is offered twice.
    for (let drawn = 0; drawn < 50; drawn += 1) {
      const options = drawOptions(range, right, 0)
      expect([options.includes(right), new Set(options).size, options.length]).toEqual([true, 4, 4])
    }
  }
  // A range of one number can't fill 4 options, so just that one is offered.
  expect(drawOptions({ ...range, randomNumberRange: { min: 2, max: 2 } }, 2, 0)).toEqual([2])
})
