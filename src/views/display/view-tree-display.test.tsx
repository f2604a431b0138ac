import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { MobileDockyraInput } from '#contracts/home'
import { LocalTransport } from '#engine'
import { deferred } from '#shared'
import { display } from '../display.testing.tsx'
import { defineViews, type ViewMap } from './define-views.tsx'
import { listedViews } from './listed-views.ts'
import { firstViews } from './registry.ts'
import { ViewTreeDisplay } from './view-tree-display.tsx'

const homeInput: MobileDockyraInput = {
  strings: { title: 'Quillor' },
  deviceInfo: { make: 'Nokia', model: '3310' },
  showAppBar: true,
}
const home = { name: 'MobileDockyra', input: { ...homeInput } }

afterEach(cleanup)

test('the theme selects the flavour, and gives input that the flow leaves out', async () => {
  await display({ qorViewsFlavor: 'mirellite', props: { MobileDockyra: { hideDeviceInfo: true } } }, home)
  expect(screen.getByText('Quillor')).toBeTruthy()
  expect(screen.queryByText('Nokia 3310')).toBeNull()
})

test('a view that the app does not have lets the customer go on', async () => {
  const { answers } = await display({}, { name: 'WipeCertificate' })
  fireEvent.click(await screen.findByRole('button', { name: 'Continue without it' }))
  expect(answers).toEqual([['done', undefined]])
})

test('every view that a flow opens is there, whatever the look', async () => {
  const flows = import.meta.glob<string>(['../../flows/**/*.ts', '!**/*.test.ts'], { query: '?raw', import: 'default' })
  const code = await Promise.all(Object.values(flows).map(load => load()))
  const opened = code.flatMap(text => [...text.matchAll(/\bviews\.([A-Z]\w+)/g)].map(([, name = '']) => name))
  expect(opened).toContain('Prompt')
  expect(opened.filter(name => !{ ...firstViews, ...listedViews }[name])).toEqual([])
})

test("what every start draws is in no look's list, where it would be passed over", () => {
  const lists = import.meta.glob<ViewMap>('../flavours/*/*.views.ts', { eager: true, import: 'views' })
  const listed = Object.entries(lists).flatMap(([file, views]) => Object.keys(views).map(name => `${file} ${name}`))
  expect(listed.length).toBeGreaterThan(0)
  const first = Object.keys(firstViews)
  expect(listed.filter(entry => first.some(name => entry.endsWith(` ${name}`)))).toEqual([])
})

test('a view whose code cannot be fetched leaves the others alone and can be tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const offline = new Error('offline')
  const load = vi.fn(async () => () => <p>Here after all</p>)
  load.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline)
  const views = defineViews({ Prompt: { load }, Preloader: { component: () => <p>Still here</p> } })
  const transport = new LocalTransport()
  render(<ViewTreeDisplay transport={transport} views={views} />)
  const node = { input: {}, children: [] }
  await act(async () =>
    transport.sendViewTree([
      { name: 'Preloader', uid: '1', ...node },
      { name: 'Prompt', uid: '2', ...node },
    ]),
  )
  expect(screen.getByText('Still here')).toBeTruthy()
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Try again' })))
  expect(screen.getByText('Here after all')).toBeTruthy()
})

test('a view that fails over its input is there again with the next one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const view = (title: unknown) => ({ name: 'Prompt', input: { title, options: [] } })
  const { show } = await display({}, view({ an: 'object' }))
  expect(await screen.findByRole('alert')).toBeTruthy()
  await show(view('Better'))
  expect(screen.getByText('Better')).toBeTruthy()
})

test('a view that takes long to come says so, and before that leaves the screen as it is', async () => {
  vi.useFakeTimers()
  const code = deferred<() => string>()
  const views = defineViews({ Prompt: { load: () => code.promise } })
  const transport = new LocalTransport()
  const { container } = render(<ViewTreeDisplay transport={transport} views={views} />)
  await act(async () => transport.sendViewTree([{ name: 'Prompt', uid: '1', input: {}, children: [] }]))
  expect(container.childElementCount).toBe(0)
  act(() => vi.advanceTimersByTime(1000))
  expect(screen.getByRole('progressbar', { name: 'Loading' })).toBeTruthy()
  await act(async () => code.resolve(() => 'Here'))
  expect(container.textContent).toBe('Here')
})

test('a page stays until the next one is there, but can no longer be pressed', async () => {
  vi.useFakeTimers()
  const { answers, show } = await display({}, { name: 'UnknownPage' })
  const press = () => fireEvent.click(screen.getByRole('button', { name: 'Continue without it' }))
  await show({ name: 'Preloader' })
  press()
  expect(answers).toEqual([])
  await show({ name: 'AnotherPage' })
  press()
  expect(answers).toEqual([['done', undefined]])

  await show({ name: 'Preloader' })
  expect(screen.queryByRole('progressbar')).toBeNull()
  act(() => vi.advanceTimersByTime(500))
  expect(screen.getByRole('progressbar')).toBeTruthy()
  vi.useRealTimers()
})
