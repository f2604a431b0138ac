import { expect, test, vi } from 'vitest'
import { DockyraExitCode, FlowExitCode, IntroAction } from '#shared'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { answer } from '../../toolkit/stage.testing.ts'
import { eventually, laterStart, startApp } from '../home.testing.ts'

const finishSplash = ['finishSplash', {}]

test('closing the introduction closes the app, and it does not come again', async () => {
  const app = startApp()
  const onboarding = await app.sees('SteppedOnBoarding')
  onboarding.done({ closeClicked: true })
  expect(await app.result).toEqual({ exitCode: DockyraExitCode.Quit })
  expect(app.records.at(-1)).toMatchObject({ type: 'app_close', data: { output: 'Quit' } })
  expect(app.remembers.accepted_terms).toBe(1)
})

test('links of the introduction open outside the app, or go to the host app where it wants them', async () => {
  const execute = vi.fn(() => answer({}))
  const device = { info: { get: () => answer({ values: [] }) }, control: { execute } }
  const open = async (onBoardingDetails: object) => {
    const app = startApp({ document: { onBoardingDetails }, apis: { device } })
    const onboarding = await app.sees('SteppedOnBoarding')
    onboarding.event('openLink', 'https://kintavo.example/terms')
    return app.told.filter(([name]) => name === 'onLinkClick').length
  }
  expect(await open({})).toBe(0)
  expect(execute.mock.calls).toEqual([['', 'browserLinking', { url: 'https://kintavo.example/terms' }]])
  expect(await open({ passLinksClickToHostApp: true })).toBe(1)
})

test('an iPhone keeps its splash screen a little longer over the introduction', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const app = startApp({ os: 'ios' })
  await app.sees('SteppedOnBoarding')
  await vi.advanceTimersByTimeAsync(400)
  expect(app.told).not.toContainEqual(finishSplash)
  await vi.advanceTimersByTimeAsync(200)
  expect(app.told).toContainEqual(finishSplash)
  vi.useRealTimers()
})

test('a newer version of the app is offered beside the introduction, which waits for the answer', async () => {
  const deployUpdate = vi.fn(() => answer({ url: '' }))
  const update = { checkForUpdate: () => answer({ hasUpdate: true }), deployUpdate }
  const app = startApp({ document: { checkForUpdate: { checkForUpdate: true } }, apis: { update } })
  const onboarding = await app.sees('SteppedOnBoarding')
  const offer = await app.sees('Prompt')
  expect(offer.input).toMatchObject({ title: 'A new version is ready', options: [{ id: 'ignore' }, { id: 'update' }] })
  onboarding.done({ action: IntroAction.Continue })
  offer.done({ optionSelected: 'update' })
  await app.sees('MobileDockyra')
  expect(deployUpdate).toHaveBeenCalledOnce()
  expect(app.records).toContainEqual(expect.objectContaining({ type: 'update_prompt', data: { action: 'update' } }))
})

test('a customer who declines the terms leaves the app', async () => {
  const landingPageSettings = { hideTnC: false, alwaysShowTnC: true, showTnCDeclineButton: true }
  const app = startApp({ remembers: laterStart(), document: { landingPageSettings } })
  const terms = await app.sees('TermsAndConditions')
  expect(terms.input.strings).toMatchObject({ title: 'Terms of use', i_agree_points: { length: 3 } })
  expect(terms.input.actions.map(({ id }) => id)).toEqual(['accept', 'decline'])
  terms.event('actionClicked', { id: 'decline' })
  const question = await app.sees('Prompt')
  question.done({ optionSelected: 'yes' })
  expect(await app.result).toEqual({ exitCode: DockyraExitCode.TncDeclined })
})

test('a new customer is asked for the terms after the introduction, and again as long as they have not accepted them', async () => {
  const remembers: Record<string, unknown> = {}
  const start = async () => {
    const app = startApp({
      remembers,
      document: { landingPageSettings: { hideTnC: false, showTnCDeclineButton: true } },
    })
    const onboarding = await app.sees('SteppedOnBoarding')
    onboarding.done({ action: IntroAction.Continue })
    return { ...app, terms: await app.sees('TermsAndConditions') }
  }
  const declining = await start()
  declining.terms.event('actionClicked', { id: 'decline' })
  const question = await declining.sees('Prompt')
  question.done({ optionSelected: 'yes' })
  expect(await declining.result).toEqual({ exitCode: DockyraExitCode.TncDeclined })
  const accepting = await start()
  accepting.terms.event('actionClicked', { id: 'accept' })
  await eventually(() => expect(remembers.accepted_terms).toBe(1))
})

test('a flow before the home screen can close the app, but not by failing', async () => {
  const greet = vi.fn(async (): Promise<object> => ({ exitCode: FlowExitCode.Close }))
  registerFlow('greet', greet)
  const hooks = [{ name: 'mobileDockyraPreHook', action: [{ flowName: 'greet', flowInput: { words: 'hello' } }] }]
  const app = startApp({ remembers: laterStart(), document: { hooks } })
  expect(await app.result).toEqual({ exitCode: DockyraExitCode.Quit, payload: { exitCode: FlowExitCode.Close } })
  expect(greet).toHaveBeenCalledWith(expect.objectContaining({ input: expect.objectContaining({ words: 'hello' }) }))

  greet.mockRejectedValueOnce(new Error('no network'))
  const next = startApp({ remembers: laterStart(), document: { hooks } })
  await next.sees('MobileDockyra')
})

test('a customer who declines the terms among the flows before the home screen leaves the app, too', async () => {
  const next = vi.fn(async () => ({}))
  registerFlow('next', next)
  const terms = { flowName: 'termsAndConditions', flowInput: { variantId: 'launch' } }
  const hooks = [{ name: 'mobileDockyraPreHook', action: [terms, { flowName: 'next' }] }]
  const app = startApp({ document: { hooks, landingPageSettings: { useOnBoardingFlow: true } } })
  const page = await app.sees('TermsAndConditions')
  page.event('actionClicked', { id: 'decline' })
  const question = await app.sees('Prompt')
  question.done({ optionSelected: 'yes' })
  expect(await app.result).toEqual({ exitCode: DockyraExitCode.TncDeclined })
  expect(next).not.toHaveBeenCalled()
})

test.for([
  ['once', 1, { showOnBoardingOnce: true }, 'SteppedOnBoarding'],
  ['once', 2, { showOnBoardingOnce: true }, 'MobileDockyra'],
  ['always', 2, { showOnBoardingOnce: false }, 'SteppedOnBoarding'],
  ['never', 1, { showOnBoarding: false }, 'MobileDockyra'],
] as const)('an introduction that comes %s, start %i', async ([_, start, landingPageSettings, first]) => {
  const onBoardingDetails = { showOnBoardingUnlessTermsAndConditionsAccepted: false }
  const app = startApp({ remembers: { run_count: start - 1 }, document: { landingPageSettings, onBoardingDetails } })
  await app.sees(first)
})
