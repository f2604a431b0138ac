/*
 * Renders the home screen with a small set of props and checks which events come out of presses on
 * tabs, cards, links and the menu. Most checks compare the whole list of calls, so an extra event
 * or a wrong order fails them too. The props stay fixed during a test unless it renders again, and
 * since event is a mock, nothing answers it with a new journey or switch state.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { MobileDockyraInput } from '#contracts/home'
import { CardTile } from '../../cards/card-tile.tsx'
import { sharedComputerContext } from '../../widgets/phone/shared-computer-context.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { MobileDockyra } from './mobile-dockyra.tsx'

/**
 * Only journey a is secondary, which is what sets the tabs, with all three, apart from the bar at
 * the bottom.
 */
const base: MobileDockyraInput = {
  strings: { title: 'Quillor' },
  deviceInfo: { make: 'Nokia', model: 'X1', nickname: 'Work', capacity: 64, capacityUnit: 'GB' },
  journeys: [
    { id: 'a', caption: 'Care', secondary: true },
    { id: 'b', caption: 'Check' },
    { id: 'c', caption: 'Guides' },
  ],
}

afterEach(cleanup)

/**
 * Renders base with a test's own props laid over it, and returns the event mock with a way to
 * render again.
 */
function open(input: Partial<MobileDockyraInput> = {}, content?: React.ReactNode) {
  const event = vi.fn()
  // A function, so that update passes a fresh element; React may skip the work when it is handed
  // the very same one.
  const page = () => (
    <MobileDockyra {...base} {...input} done={vi.fn()} event={event}>
      {content}
    </MobileDockyra>
  )
  const { rerender } = render(page())
  return { event, update: () => rerender(page()) }
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

test('the tabs start journeys, and the first is marked for want of another', () => {
  // No journey has the id 'none', so the mark falls back to the first tab, which the next check
  // reads from aria-selected.
  const { event } = open({ selectedJourney: 'none' })
  const tabs = screen.getAllByRole('tab')
  expect(tabs.map(tab => tab.getAttribute('aria-selected'))).toEqual(['true', 'false', 'false'])
  // A journey may run over that of the marked tab, which leads back to it.
  for (const name of ['Guides', 'Care']) fireEvent.click(screen.getByRole('tab', { name }))
  expect(event.mock.calls).toEqual([
    ['journeySelected', { journeyId: 'c' }],
    ['journeySelected', { journeyId: 'a' }],
  ])
})

test('the bar at the bottom holds the main journeys alone', () => {
  // The bar gets only b and c, so Care has no button in it.
  const { event } = open({ showBottomNav: true, selectedJourney: 'b' })
  expect(screen.queryByRole('button', { name: 'Care' })).toBeNull()
  press('Guides')
  expect(event.mock.calls).toEqual([['journeySelected', { journeyId: 'c' }]])
})

test('a button or a link in any view starts the journey that it names, once', async () => {
  const { event, update } = open(
    {},
    <>
      <button type="button" data-journeyid="repair">
        <b>Repair</b>
      </button>
      <button type="button" data-journeyid="">
        Nothing
      </button>
      <Markup html='Read <a data-journeyid="tutorials">our guides</a>' />
    </>,
  )
  // A second render must not add a second listener, or the calls below would be doubled.
  update()
  // fireEvent returns false when a handler prevented the default, so false shows that the press
  // was taken over. The press lands on the inner b element, so the journey has to be found from an
  // element around it. The empty id on the next button is left alone: its press returns true and
  // brings no event.
  expect(fireEvent.click(screen.getByText('Repair'))).toBe(false)
  expect(fireEvent.click(screen.getByText('Nothing'))).toBe(true)
  fireEvent.click(await screen.findByRole('link', { name: 'our guides' }))
  expect(event.mock.calls).toEqual([
    ['journeySelected', { journeyId: 'repair' }],
    ['journeySelected', { journeyId: 'tutorials' }],
  ])
})

test('a card that names a journey starts that, or does what it does itself in a store', () => {
  const onPress = vi.fn()
  const card = (
    <CardTile card={{ id: 'card', journeyId: 'repair', cardHeader: { title: 'Repair' } }} onPress={onPress} />
  )
  // Without the context around it, the press brings the journey event alone and onPress stays
  // unused.
  const { event } = open({}, card)
  press('Repair')
  expect([event.mock.calls, onPress.mock.calls]).toEqual([[['journeySelected', { journeyId: 'repair' }]], []])
  // Removes the first screen, or two buttons named Repair would be found below.
  cleanup()
  render(
    <sharedComputerContext.Provider value>
      <MobileDockyra {...base} done={vi.fn()} event={vi.fn()}>
        {card}
      </MobileDockyra>
    </sharedComputerContext.Provider>,
  )
  press('Repair')
  expect(onPress).toHaveBeenCalledOnce()
})

/**
 * The id serves as the caption too, so the texts in the menu tell which link is which. Without a
 * categoryId the key is left out altogether.
 */
const link = (id: string, categoryId?: string) => ({ id, caption: id, ...(categoryId && { categoryId }) })

test('menu links stand by category, numbers first', async () => {
  const links = [
    link('ten', '10'),
    link('two', '2'),
    link('b', 'b'),
    link('a', 'a'),
    link('none'),
    link('two more', '2'),
  ]
  const { event } = open({ overflowMenu: { links } })
  press('display more actions')
  const dialog = screen.getByRole('dialog', { name: 'Menu' })
  // 2 comes before 10, so the order is by number and not by text, and b before a shows that other
  // names aren't sorted. The link 'none' is missing because others have a category.
  expect([...dialog.querySelectorAll('button')].map(({ textContent }) => textContent)).toEqual([
    'two',
    'two more',
    'ten',
    'b',
    'a',
  ])
  press('b')
  // The link is reported before the menu closes.
  expect(event.mock.calls).toEqual([
    ['overflowMenuState', { open: true }],
    ['linkSelected', { id: 'b', actionData: undefined }],
    ['overflowMenuState', { open: false }],
  ])
})

test.each([
  ['on', { isNotificationsEnabled: true, disableNotificationToggleOff: true }, [{ value: false, linkId: 'push' }]],
  ['off for good', { isNotificationsEnabled: false, disableNotificationToggleOff: true }, []],
])('the switch for notifications leaves the menu open: %s', (_, input, reported) => {
  // The switch needs a category here, as the plain list doesn't draw one.
  const { event } = open({ ...input, overflowMenu: { links: [{ ...link('push', '1'), hasToggle: true }] } })
  press('display more actions')
  const toggle = screen.getByRole('switch', { name: 'push' })
  fireEvent.click(toggle)
  // A press on the wrapper beside the switch must not close the menu either.
  fireEvent.click(toggle.parentElement as HTMLElement)
  // The first call is the one from opening the menu. A closing would show up here as one more
  // call, so an empty list for the locked switch proves both that it is silent and that the menu
  // stayed open.
  expect(event.mock.calls.slice(1)).toEqual(reported.map(data => ['managePushNotifications', data]))
})
