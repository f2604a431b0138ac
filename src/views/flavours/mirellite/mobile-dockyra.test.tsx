import { act, cleanup, fireEvent, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { DevicePanelOptions, MobileDockyraInput } from '#contracts/home'
import { DevicePanelState, DevicePanelStatus } from '#shared'
import { display } from '../../display.testing.tsx'
import { states } from '../../trade-in/tradein-summary.states.ts'

const theme = { qorViewsFlavor: 'mirellite' }
const base: MobileDockyraInput = {
  strings: { title: 'Quillor' },
  deviceInfo: { make: 'Nokia', model: '3310', nickname: '' },
  showAppBar: true,
  overflowMenu: {
    show: true,
    hideMenuOnBackNavigationShown: true,
    links: [
      { id: 'store', caption: 'Find a store', journeyId: 'storeLocator', actionData: 'unused' },
      { id: 'contact', caption: 'Contact us', actionData: { call: true } },
    ],
  },
}
const home = (changes: Partial<MobileDockyraInput> = {}, ...children: string[]) => ({
  name: 'MobileDockyra',
  input: { ...base, ...changes },
  children: children.map(uid => ({ name: 'Unknown', uid, input: {}, children: [] })),
})
const panel = (status: DevicePanelStatus, visible = true): DevicePanelOptions => ({
  state: DevicePanelState.OpenOnError,
  sections: [{ title: 'Free storage', caption: '4%', status, visible }],
  actions: [{ id: 'continue', caption: 'Recommendations', journeyId: 'check' }],
})

afterEach(cleanup)

test('a menu link is reported before the menu closes, and the focus returns to the menu button', async () => {
  const { answers } = await display(theme, home())
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  screen.getByRole('button', { name: 'Menu' }).focus()
  press('Menu')
  press('Find a store')
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Menu' }))
  press('Menu')
  press('Contact us')
  expect(answers).toEqual([
    ['overflowMenuState', { open: true }],
    ['journeySelected', { journeyId: 'storeLocator' }],
    ['overflowMenuState', { open: false }],
    ['overflowMenuState', { open: true }],
    ['linkSelected', { id: 'contact', actionData: { call: true } }],
    ['overflowMenuState', { open: false }],
  ])
})

test('a menu that its journey hides is closed when it comes back, and Back closes it before it reaches the journey', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const { answers, show } = await display(theme, home())
  const hidden = home({ overflowMenu: { ...base.overflowMenu, show: false, links: base.overflowMenu?.links ?? [] } })
  const openMenu = () => fireEvent.click(screen.getByRole('button', { name: 'Menu' }))
  const stepBack = async () => {
    vi.advanceTimersByTime(500)
    history.back()
    await act(() => new Promise(resolve => addEventListener('popstate', resolve, { once: true })))
  }
  openMenu()
  await show(hidden)
  await show(home())
  openMenu()
  await stepBack()
  expect(screen.queryByRole('dialog')).toBeNull()
  await stepBack()
  expect(answers).toEqual([
    ['overflowMenuState', { open: true }],
    ['overflowMenuState', { open: false }],
    ['overflowMenuState', { open: true }],
    ['overflowMenuState', { open: false }],
    ['back', undefined],
  ])
  vi.useRealTimers()
})

test.each([
  ['no links', { overflowMenu: { show: true, links: [] } }],
  ['not shown', { overflowMenu: { ...base.overflowMenu, show: false, links: base.overflowMenu?.links ?? [] } }],
  ['the back button takes its place', { showBackNavigationButton: true }],
])('no menu button: %s', async (_, changes) => {
  await display(theme, home(changes))
  expect(screen.queryByRole('button', { name: 'Menu' })).toBeNull()
})

test('an alert opens the panel from the start, and one that comes later waits for the customer', async () => {
  const { answers, show } = await display(theme, home({ devicePanelOptions: panel(DevicePanelStatus.OK) }))
  const header = () => screen.getByRole('button', { name: /Nokia 3310/ })
  await show(home({ devicePanelOptions: panel(DevicePanelStatus.Error) }))
  expect(header().getAttribute('aria-expanded')).toBe('false')
  expect(header().getAttribute('aria-description')).toBe('Free storage: 4%')
  fireEvent.click(header())
  fireEvent.click(screen.getByRole('button', { name: 'Recommendations' }))
  expect(answers).toEqual([
    ['deviceHubAction', { action: 'open', actionId: undefined }],
    ['deviceHubAction', { action: 'startJourney', actionId: 'check' }],
    ['journeySelected', { journeyId: 'check' }],
  ])
  await show(home({ devicePanelOptions: panel(DevicePanelStatus.Error), expandDeviceInfoPanelAccordion: false }))
  expect(header().getAttribute('aria-expanded')).toBe('false')

  cleanup()
  const { show: showAgain } = await display(theme, home({ devicePanelOptions: panel(DevicePanelStatus.Error) }))
  expect(header().getAttribute('aria-expanded')).toBe('true')
  const advice = screen.getByText('Recommendations')
  await showAgain(home({ devicePanelOptions: panel(DevicePanelStatus.OK) }))
  expect([header().getAttribute('aria-expanded'), advice.isConnected], 'nothing moves').toEqual(['true', true])
})

test('the latest view covers the others, and keeps its state when one of them closes', async () => {
  const { show } = await display(theme, home({}, 'first', 'second'))
  const latest = screen.getByRole('alert')
  await show(home({}, 'second'))
  expect(screen.getByRole('alert')).toBe(latest)
})

test.each(['mirellite', 'quessite'])(
  'in %s, Back in the bar closes what lies over a page before it leaves',
  async look => {
    const view = { name: 'TradeinSummary', uid: 'offer', input: { ...states.states.offer }, children: [] }
    const page = { ...home({ showBackNavigationButton: true }), children: [view] }
    const { answers } = await display({ qorViewsFlavor: look }, page)
    const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))
    await press('What is the difference?')
    expect(screen.getByText('Two ways to be paid')).toBeTruthy()
    await press('back')
    expect(screen.queryByText('Two ways to be paid')).toBeNull()
    expect(answers).toEqual([['explainOpen', null]])
    await press('back')
    expect(answers.at(-1)?.[0]).toBe('back')
  },
)
