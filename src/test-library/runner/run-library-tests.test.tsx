/*
 * Runs small tests through the whole runner and checks the results, the order of the messages and
 * what is left of page and phone afterwards. The definitions at the top are shared and hold no
 * state, so each case can run them under names of its own. Cases act as the customer by pressing
 * buttons, and as the one who asked for the run through notify and abort.
 */
import { fireEvent, screen } from '@testing-library/react'
import { useEffect } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { deferred, TestResultCode } from '#shared'
import { defineBackgroundTest, defineTest } from '../registry/define-test.ts'
import { tryTests } from '../try-test.testing.tsx'

const { Pass, Fail, Aborted, Skipped } = TestResultCode

/**
 * Its defaults replace one text that every test knows and add one of their own; "next" still comes
 * from the library.
 */
const Question = defineTest(
  { defaultParams: { strings: { question: 'Does it work?', testPassed: 'Fine' } } },
  ({ params, done, event }) => {
    // Speaks only while it leaves the page, which shows that the line is still open at that
    // moment.
    useEffect(() => () => event('prompt', 'end'), [event])
    // The second report must have no effect: the outcome is settled by the first, so Fail never
    // shows up in the results.
    const answer = () => {
      done(Pass, { said: params.strings.testPassed })
      done(Fail)
    }
    return (
      <button type="button" onClick={answer}>
        {params.strings.question} {params.strings.next}
      </button>
    )
  },
)
/**
 * Throws while it is drawn, so the fence around it reports Aborted and the run can go on.
 */
const Broken = defineTest({ defaultParams: {} }, () => {
  throw new Error('This test can not be drawn')
})
/**
 * With the default limit, 2 < 3 gives Pass.
 */
const Measurement = defineBackgroundTest({ limit: 3 }, async ({ limit }, { event }) => {
  event('measured', 2)
  return { result: 2 < limit ? Pass : Fail, metaData: { limit } }
})
/**
 * Rejects instead of giving an outcome, which ends the run, unlike a component that fails to draw.
 */
const Failure = defineBackgroundTest({}, async () => {
  throw new Error('The phone has gone')
})

test('tests run one after another, each with its own parameters over those of its kind and of all', async () => {
  // Three layers meet here: "Well?" from the request wins over "Does it work?", "Fine" stays from
  // the test's defaults and "Next" from the library's.
  const run = tryTests({ Question, Measurement }, { params: { strings: { question: 'Well?' } } })
  fireEvent.click(await screen.findByText('Well? Next'))
  expect(await run.results).toEqual([
    { id: 0, name: 'Question', result: Pass, metaData: { said: 'Fine' } },
    { id: 1, name: 'Measurement', result: Pass, metaData: { limit: 3 } },
  ])
  // "prompt" stands before "testEnded" because the stage is cleared before the outcome is returned
  // and the line closed.
  expect(run.told.map(({ id, name }) => `${id} ${name}`)).toEqual([
    '0 testStarted',
    '0 prompt',
    '0 testEnded',
    '1 testStarted',
    '1 measured',
    '1 testEnded',
  ])
  expect(run.page.innerHTML).toBe('')
})

test('whoever asked for a test can end it, or the whole run', async () => {
  const run = tryTests({ first: Question, second: Question, third: Question, fourth: Question })
  await screen.findByText(/work/)
  // Id 7 belongs to no test of this run. The next call names no id, and the run has to move on to
  // test 1.
  run.notify('skip', '', 7)
  run.notify('skip')
  // A test listens for "skip" and "fail" before "testStarted" is sent, so whatever is told after
  // this message reaches it.
  await vi.waitFor(() => expect(run.told.at(-1)).toEqual({ id: 1, name: 'testStarted' }))
  run.notify('fail', '', 1)
  await vi.waitFor(() => expect(run.told.at(-1)).toEqual({ id: 2, name: 'testStarted' }))
  run.abort()
  // The abort skips the third test and the run stops there, so the fourth has no result at all.
  expect((await run.results).map(({ result }) => result)).toEqual([Skipped, Fail, Skipped])
})

test('a test that breaks is aborted, and one that can not run ends the run', async () => {
  // The errors are expected here and would only clutter the output.
  vi.spyOn(console, 'error').mockReturnValue()
  const run = tryTests({ Broken, Failure, Question })
  // Question is missing since Failure ended the run before its turn.
  expect((await run.results).map(({ name, result }) => [name, result])).toEqual([
    ['Broken', Aborted],
    ['Failure', Aborted],
  ])
  expect(await tryTests({}).results).toEqual([])
})

test('the customer reads about a test first, and may skip it', async () => {
  const buttons = [
    { id: 'start', label: 'Start' },
    { id: 'skip', label: 'Not now' },
  ]
  const strings = { previewPopupTitle: 'A <b>question</b>', previewPopupContent: 'We ask you something.' }
  const run = tryTests({ first: Question, second: Question }, { params: { strings, previewPopupParams: { buttons } } })
  // The popup comes before each of the two tests: the first is started and answered, the second is
  // skipped from the popup.
  fireEvent.click(await screen.findByText('Start'))
  fireEvent.click(await screen.findByText(/work/))
  fireEvent.click(await screen.findByText('Not now'))
  expect((await run.results).map(({ result }) => result)).toEqual([Pass, Skipped])
})

test('a test begins without full screen that the phone leaves open, and leaves it where it comes late', async () => {
  const page = document as { fullscreenElement: unknown; exitFullscreen: unknown }
  const exitFullscreen = vi.fn(async () => {})
  const answer = deferred<void>()
  // The request stays open until the case resolves it, like a phone that neither grants nor
  // refuses full screen.
  const root = Object.assign(document.documentElement, { requestFullscreen: () => answer.promise })
  Object.assign(page, { fullscreenElement: null, exitFullscreen })
  onTestFinished(() => {
    for (const name of ['fullscreenElement', 'exitFullscreen'] as const) delete (page as Partial<typeof page>)[name]
    delete (root as Partial<typeof root>).requestFullscreen
  })
  const run = tryTests({ FullQuestion: { ...Question, isFullScreen: true } })
  fireEvent.click(await screen.findByText(/work/))
  expect(await run.results).toMatchObject([{ result: Pass }])
  // The run is over, yet leaving still waits for the open request.
  expect(exitFullscreen).not.toHaveBeenCalled()
  // Has to be set before the request is resolved, as the runner looks for a full-screen element
  // right after that.
  page.fullscreenElement = root
  answer.resolve()
  await vi.waitFor(() => expect(exitFullscreen).toHaveBeenCalledOnce())
})

test('a test may need the internet, and its result may get a card', async () => {
  // One answer per look: no at once, no after about 30 ms, then yes, which ends the looking.
  const online = [false, false, true]
  const api = { net: { isConnected: () => ({ promise: async () => online.shift() }) } }
  const run = tryTests(
    { Question },
    {
      api,
      params: {
        requireInternetConnection: { instructions: 'Please go online', timeout: 30 },
        fullscreenTestResultParams: { props: { Pass: { caption: 'Well done' } }, timeout: 50 },
      },
    },
  )
  await screen.findByText('Please go online')
  fireEvent.click(await screen.findByText(/work/))
  await screen.findByText('Well done')
  // While the card is shown the test has not ended for whoever asked; that message follows once
  // the card's 50 ms are over.
  expect(run.told.at(-1)).not.toMatchObject({ name: 'testEnded' })
  expect(await run.results).toMatchObject([{ result: Pass }])
})

test('the screen gets the brightness that a test needs, and its own back', async () => {
  // Stands for the phone's settings, which the functions below read and write.
  const display = { automatic: true, level: 40 }
  const api = {
    display: {
      getAutoBrightnessState: async () => display.automatic,
      getScreenBrightnessLevel: async () => display.level,
      setAutoBrightnessState: async (isOn: boolean) => void Object.assign(display, { automatic: isOn }),
      setScreenBrightnessLevel: async (level: number) => void Object.assign(display, { level }),
    },
  }
  const params = { brightness: { level: 100, autoBrightness: false } }
  const run = tryTests({ first: Question, second: Question }, { api, params })
  // Both tests need the same brightness, so the second must get it although the first gives it
  // back.
  for (const position of [0, 1]) {
    await vi.waitFor(() => expect(run.told.at(-1)).toMatchObject({ id: position, name: 'testStarted' }))
    await vi.waitFor(() => expect(display).toEqual({ automatic: false, level: 100 }))
    fireEvent.click(await screen.findByText(/work/))
  }
  await run.results
  // The run does not wait for the settings to be put back, so they may follow after the results.
  await vi.waitFor(() => expect(display).toEqual({ automatic: true, level: 40 }))
})
