import { expect, test, vi } from 'vitest'
import { hookFlowRegistry } from '../../flow-registry.ts'
import { registerCode, registerFlow } from '../../hooks/hooks.testing.ts'
import type { FlowInput, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import { defineReporter, onPress } from '../../toolkit/index.ts'
import { answer } from '../../toolkit/stage.testing.ts'
import { eventually, laterStart, startApp } from '../home.testing.ts'

const forever = () => new Promise<never>(() => {})

/** An app whose home screen opens with a journey that the test plays. */
async function openHome(app: Parameters<typeof startApp>[0] = {}) {
  let opened: JourneyToolkit<FlowInput> | undefined
  const played: JourneyFlow = toolkit => {
    opened = toolkit
    return forever()
  }
  const document = { initialFlow: 'played', ...app.document }
  const started = startApp({ remembers: laterStart(), ...app, document, journeys: { played, ...app.journeys } })
  const home = await started.sees('MobileDockyra')
  const journey = await eventually(() => opened ?? Promise.reject(new Error('not started')))
  return { ...started, home, journey }
}

test('a journey restyles the home screen as far as the document lets it', async () => {
  const { home, journey } = await openHome()
  const { event } = journey
  const steps = [{ id: 'first' }, { id: 'second', hidden: true }]
  event('toggleToolbar', { show: true })
  event('toggleProgressBar', { show: true, value: 40 })
  event('progressBarSteps', { steps })
  event('progressBarCurrentStepId', { stepId: 'second', description: 'Almost there' })
  event('progressBarCurrentStepId', { stepId: 'unknown' })
  expect(home.input).toMatchObject({
    hideToolbar: true,
    progress: { percentCompleted: 40 },
    steps: [{ id: 'first' }, { id: 'second', hidden: false, description: 'Almost there' }],
    stepIndex: 1,
  })
  event('toggleProgressBar', { show: true })
  event('progressBarSteps', {})
  for (const name of ['showSearchOption', 'toggleFooter', 'toggleNavigationBar', 'toggleHomeButton'] as const) {
    event(name, { show: true })
  }
  const {
    progress,
    steps: left,
    stepIndex,
    showSearchOption,
    showFooter,
    hideJourneyNavigation,
    homeButton,
  } = home.input
  expect([progress, left, stepIndex]).toEqual([undefined, undefined, undefined])
  expect([showSearchOption, showFooter, hideJourneyNavigation, homeButton?.show]).toEqual([false, false, true, false])
})

test('links of the menu open outside the app, or do what they are configured for', async () => {
  const execute = vi.fn(() => answer({}))
  const device = { info: { get: () => answer({ values: [] }) }, control: { execute } }
  const links = [{ actionData: { actionType: 'dialer', dialerNumber: '611' } }]
  const document = { appBarSettings: { overFlowMenu: { links } } }
  const { home, records } = await openHome({ apis: { device }, document })
  home.event('linkSelected', { id: 'storeLocator' })
  home.event('linkSelected', { id: 'contactUs' })
  home.event('footerSelection', { id: 'https://www.kintavo.example/about' })
  await eventually(() => expect(execute).toHaveBeenCalledTimes(3))
  expect(records.filter(({ type }) => /selected/.test(type)).map(({ data }) => data)).toEqual([
    { id: 'storeLocator', url: 'dialer' },
    { id: 'contactUs', url: 'https://www.kintavo.example/contact' },
    { footer_id: 'https://www.kintavo.example/about' },
  ])
})

test('a journey that a link of the menu starts runs inside the home screen, hears Back, and is explained when it fails', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const actionData = { actionType: 'flow', flowData: { flow: 'tour' } }
  const misspelt = { actionType: 'flwo' }
  const document = { appBarSettings: { overFlowMenu: { links: [{ actionData }, { actionData: misspelt }] } } }
  registerFlow('tour', async ({ on, view, views }) => {
    view(0, views.Text, {})
    await on('back')
    throw new Error('lost')
  })
  const { home, sees, shows } = await openHome({ document })
  home.event('linkSelected', { id: 'storeLocator' })
  await sees('Text')
  expect(home.input.showBackNavigationButton).toBe(true)
  home.event('back')
  const notice = await sees('Prompt')
  expect(notice.input.title).toBe("That didn't work")
  home.event('back')
  await eventually(() => expect(shows()).toEqual(['MobileDockyra']))

  home.event('linkSelected', { id: 'myKintavo' })
  await sees('Prompt')
  expect(String(log.mock.lastCall)).toContain('"applications_user_mobile_dockyra" can\'t be used: flwo')
})

test('Back closes the notice that a press has failed, and nothing below it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const visit: JourneyFlow = async toolkit => {
    const page = toolkit.view(0, toolkit.views.Text, {})
    toolkit.on('back', () => page.done(undefined))
    const press = onPress(toolkit, () => Promise.reject(new Error('busy')))
    void press(undefined)
    await page
    return {}
  }
  const journeys = [{ id: 'visit', caption: 'Visit', handlerData: { flow: 'visit' }, secondary: true }]
  const { home, sees, shows } = await openHome({ document: { journeys }, journeys: { visit } })
  home.event('journeySelected', { journeyId: 'visit' })
  await sees('Prompt')
  home.event('back')
  await eventually(() => expect(shows()).toEqual(['MobileDockyra', 'Text']))
})

test('hooks run around a journey, one after another, and find the results of the others', async () => {
  const order: unknown[] = []
  const hook =
    (name: string) =>
    async () =>
    async ({ event, input }: JourneyToolkit<FlowInput & { lastFlow?: boolean }>) => {
      event('setAppTitle', { title: name })
      order.push([name, input.lastFlow, structuredClone(input.provider)])
      return { of: name }
    }
  registerCode(hookFlowRegistry, { one: hook('one'), two: hook('two'), last: hook('last') })
  const hooks = {
    before: [
      { flowName: 'two', order: 2 },
      { flowName: 'one', order: 1 },
    ],
    after: [{ flowName: 'last' }],
  }
  const visit: JourneyFlow = async () => {
    order.push(home.input.strings.title)
    return { exitCode: 'done' }
  }
  const journeys = [
    { id: 'visit', caption: 'Visit', handlerData: { flow: 'visit' }, useHooks: true, hooks, secondary: true },
  ]
  const { home } = await openHome({ document: { journeys }, journeys: { visit } })
  home.event('journeySelected', { journeyId: 'visit' })
  await eventually(() => expect(order).toHaveLength(4))
  expect(order).toEqual([
    ['one', undefined, {}],
    ['two', undefined, { one: [{ of: 'one' }] }],
    'Visit',
    ['last', true, { one: [{ of: 'one' }], two: [{ of: 'two' }], main: { exitCode: 'done' } }],
  ])
})

test('what comes after a journey stays away where the customer has left it for another one', async () => {
  const follow = vi.fn(async () => ({}))
  registerFlow('follow', follow)
  const visit: JourneyFlow = async ({ view, views }) => {
    await view(0, views.Text, {})
    return {}
  }
  const journeys = ['sale', 'guides'].map(id => ({
    id,
    caption: id,
    handlerData: { flow: 'visit' },
    useHooks: id === 'sale',
    hooks: { after: [{ flowName: 'follow' }] },
    secondary: false,
  }))
  const { home, sees } = await openHome({ document: { journeys }, journeys: { visit } })
  const choose = (journeyId: string) => {
    home.event('journeySelected', { journeyId })
    return sees('Text')
  }
  await choose('sale')
  await choose('guides')
  const sale = await choose('sale')
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(follow).not.toHaveBeenCalled()
  sale.done({})
  await eventually(() => expect(follow).toHaveBeenCalledOnce())
})

test('the IMEI that a customer types in a journey is on its records and those of its hooks alone', async () => {
  const seen = vi.fn()
  registerFlow('last', async ({ input }) => seen(input.logger.getContext('IMEI')))
  const visit: JourneyFlow = async ({ input: { logger } }) => {
    for (const IMEI of ['mistyped', 'typed']) logger.addFindings({ IMEI })
    return {}
  }
  const hooks = { after: [{ flowName: 'last' }] }
  const journeys = [
    { id: 'visit', caption: 'Visit', handlerData: { flow: 'visit' }, useHooks: true, hooks, secondary: true },
  ]
  const { home, journey } = await openHome({ document: { journeys }, journeys: { visit } })
  const { logger } = journey.input
  logger.addContext({ IMEI: 'own' })
  home.event('journeySelected', { journeyId: 'visit' })
  await eventually(() => expect(seen).toHaveBeenCalledWith('typed'))
  expect(logger.getContext('IMEI')).toBe('own')
})

test('the records of a journey from the menu are not filed under the one that it stands over', async () => {
  const report = defineReporter('repairSessionGuid', {})
  const repair: JourneyFlow = async ({ input, signal, view, views }) => {
    report(input.logger, signal)
    await view(0, views.Text, {})
    return {}
  }
  const seen = vi.fn()
  const sale: JourneyFlow = async ({ input }) => {
    seen(input.logger.getAllContext())
    return {}
  }
  const journeys = ['repair', 'sale'].map(flow => ({ id: flow, caption: flow, handlerData: { flow }, secondary: true }))
  const { home, sees } = await openHome({ document: { journeys }, journeys: { repair, sale } })
  home.event('journeySelected', { journeyId: 'repair' })
  await sees('Text')
  home.event('journeySelected', { journeyId: 'sale' })
  await eventually(() => expect(seen).toHaveBeenCalled())
  expect(seen).not.toHaveBeenCalledWith(expect.objectContaining({ repairSessionGuid: expect.anything() }))
})

test('a journey that is chosen once more stays where it is', async () => {
  const visit = vi.fn<JourneyFlow>(async ({ view, views }) => {
    await view(0, views.Text, {})
    return {}
  })
  const journeys = [{ id: 'visit', caption: 'Visit', handlerData: { flow: 'visit' }, secondary: false }]
  const { home, sees } = await openHome({ document: { journeys }, journeys: { visit } })
  const choose = () => home.event('journeySelected', { journeyId: 'visit' })
  choose()
  await sees('Text')
  choose()
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(visit).toHaveBeenCalledOnce()
})

test('Back is for the hook that stands over the journeys, and calls off those that would follow', async () => {
  const left = vi.fn(async () => ({ action: 'close' }))
  const next = vi.fn(async () => ({}))
  registerFlow('question', next)
  registerFlow('introduction', async ({ on, view, views }) => {
    view(0, views.Text, {})
    await on('back')
    return left()
  })
  const hooks = { before: [{ flowName: 'introduction' }, { flowName: 'question' }] }
  const journeys = [
    { id: 'visit', caption: 'Visit', handlerData: { flow: 'visit' }, useHooks: true, hooks, secondary: true },
  ]
  const visit = vi.fn(async () => ({}))
  const { home, sees, shows } = await openHome({ document: { journeys }, journeys: { visit } })
  home.event('journeySelected', { journeyId: 'visit' })
  await sees('Text')
  home.event('back')
  await eventually(() => expect(visit).toHaveBeenCalled())
  expect(left).toHaveBeenCalled()
  expect(next).not.toHaveBeenCalled()
  expect(shows()).toContain('MobileDockyra')
})

test('whoever refuses what comes before a journey, or chooses the one below again, has that one again', async () => {
  registerFlow('terms', async ({ view, views }) => ({ callsOff: await view(0, views.Text, {}) }))
  const hooks = { before: [{ flowName: 'terms' }] }
  const handlerData = { flow: 'visit' }
  const journeys = [
    { id: 'guides', caption: 'Guides', handlerData, secondary: false },
    { id: 'sale', caption: 'Sale', handlerData, useHooks: true, hooks, secondary: false },
  ]
  const visit = vi.fn<JourneyFlow>(async ({ view, views }) => {
    await view(0, views.ContentView, { strings: { body: '', hide_image_button: '', show_image_button: '' } })
    return {}
  })
  const { home, sees, shows } = await openHome({ document: { journeys }, journeys: { visit } })
  home.event('journeySelected', { journeyId: 'guides' })
  await sees('ContentView')
  for (const way of ['refuses', 'goes back by the tab']) {
    home.event('journeySelected', { journeyId: 'sale' })
    const terms = await sees('Text')
    expect(home.input.selectedJourney).toBe('sale')
    if (way === 'refuses') terms.done(true as never)
    else home.event('journeySelected', { journeyId: 'guides' })
    await eventually(() => expect(shows()).toEqual(['MobileDockyra', 'ContentView']))
    await eventually(() => expect(home.input.selectedJourney).toBe('guides'))
  }
  expect(visit).toHaveBeenCalledOnce()
})

test('a hook that fails takes its pages along', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  registerFlow('introduction', async ({ view, views }) => {
    view(0, views.Text, {})
    throw new Error('lost')
  })
  const hooks = { before: [{ flowName: 'introduction' }] }
  const journeys = [
    { id: 'visit', caption: 'Visit', handlerData: { flow: 'visit' }, useHooks: true, hooks, secondary: true },
  ]
  const { home, sees, shows } = await openHome({ document: { journeys }, journeys: { visit: async () => ({}) } })
  home.event('journeySelected', { journeyId: 'visit' })
  await sees('Prompt')
  expect(shows()).toEqual(['MobileDockyra', 'Prompt'])
  home.event('back')
  await eventually(() => expect(shows()).toEqual(['MobileDockyra']))
})

const tile = (id: string) => ({
  id,
  cardActions: [{ id: 'leave', typeData: { actionType: 'eventTrigger', eventName: 'closeApp' } }],
})

test('pop-ups come before a journey or are shown by it, and may close the app', async () => {
  const documents = { 'flows/shared/redirect': { tiles: [tile('greeting'), tile('offer')], variants: [] } }
  const popups = [
    { id: 'p1', cardId: 'greeting', condition: { type: 'always' }, executeBeforeAfterHooks: 'before' },
    { id: 'p2', cardId: 'offer', condition: { type: 'always' } },
    { id: 'p3', cardId: 'offer', condition: { type: 'always' }, executeBeforeAfterHooks: 'after' },
  ]
  const offered: unknown[] = []
  const visit: JourneyFlow = async ({ on }) => {
    on('displayPopup', ({ cardConfiguration }) => offered.push(cardConfiguration.id))
    return forever()
  }
  const journeys = [{ id: 'visit', caption: 'Visit', handlerData: { flow: 'visit', popups }, secondary: true }]
  const app = await openHome({ document: { journeys }, documents, journeys: { visit } })
  app.home.event('journeySelected', { journeyId: 'visit' })
  const greeting = await app.sees('PopUp')
  await eventually(() => expect(offered).toEqual(['offer']))
  greeting.event('actionSelected', { cardId: 'greeting', actionId: 'leave' })
  expect(await app.result).toMatchObject({ payload: { exitCode: 'close' } })
  expect(app.shows()).toEqual([])
})

test('a pop-up beside a journey that shows none comes by itself, or stays away where the journey is over', async () => {
  const documents = { 'flows/shared/redirect': { tiles: [tile('offer')], variants: [] } }
  const popups = [{ id: 'p1', cardId: 'offer', condition: { type: 'always', invokeIntervalSec: 0.1 } }]
  const journeys = ['visit', 'glance'].map(flow => ({
    id: flow,
    caption: flow,
    handlerData: { flow, popups },
    secondary: true,
  }))
  const app = await openHome({
    document: { journeys },
    documents,
    journeys: { visit: forever, glance: async () => ({}) },
  })
  app.home.event('journeySelected', { journeyId: 'glance' })
  await eventually(() => expect(app.records.map(({ type }) => type)).toContain('journey_selected'))
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(app.shows()).not.toContain('PopUp')
  app.home.event('journeySelected', { journeyId: 'visit' })
  const offer = await app.sees('PopUp')
  offer.event('actionSelected', { cardId: 'offer', actionId: 'leave' })
  expect(await app.result).toMatchObject({ payload: { exitCode: 'close' } })
})

test.for([
  ['granted when asked', ['false', 'true'], true],
  ['refused', ['false', 'false'], false],
] as const)('push notifications turned on where the phone did not allow them, %s', async ([_, permissions, isOn]) => {
  const answers = ['true', ...permissions]
  const notification = {
    isNotificationEnabled: () => answer(answers.shift()),
    isRemotePushNotificationEnabled: () => answer(false),
    enableRemotePushNotification: () => answer(true),
    setUserProperty: () => answer(undefined),
  }
  const host = { getIdentifiers: () => answer({}), getLocale: () => answer({}), getFrameworkInfo: () => answer({}) }
  const { home } = await openHome({ apis: { notification, host } })
  await eventually(() => expect(home.input.devicePanelOptions).toBeDefined())
  home.event('managePushNotifications', { value: true, linkId: 'push' })
  await eventually(() => expect(answers).toEqual([]))
  await eventually(() => expect(home.input.isNotificationsEnabled).toBe(isOn))
})

test('a journey that the customer left by going back, or for another, is gone without a word', async () => {
  const journeys = ['visit', 'other'].map(flow => ({
    id: flow,
    caption: flow,
    handlerData: { flow },
    secondary: flow === 'visit',
  }))
  const visit: JourneyFlow = async ({ back, on, view, views }) => {
    view(0, views.Preloader, {})
    on('back', () => back())
    return forever()
  }
  const other: JourneyFlow = async ({ event }) => {
    event('setAppTitle', { title: 'Other' })
    return forever()
  }
  const { home, journey, sees, shows } = await openHome({ document: { journeys }, journeys: { visit, other } })
  home.event('journeySelected', { journeyId: 'visit' })
  await sees('Preloader')
  home.event('back')
  await eventually(() => expect(shows()).toEqual(['MobileDockyra']))

  home.event('journeySelected', { journeyId: 'other' })
  await eventually(() => expect(home.input.strings.title).toBe('Other'))
  journey.event('setAppTitle', { title: 'Late' })
  expect(home.input.strings.title).toBe('Other')
  expect(shows()).toEqual(['MobileDockyra'])
})
