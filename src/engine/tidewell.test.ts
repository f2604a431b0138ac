import { beforeEach, expect, test, vi } from 'vitest'
import { type ViewContract, type ViewerParameters, type ViewToken, viewInterfaces } from '#contracts'
import { deferred } from '#shared'
import {
  CancellationError,
  type FlowToolkit,
  LocalTransport,
  Tidewell,
  type ViewProxy,
  type ViewTree,
} from './index.ts'

interface NoteView extends ViewContract {
  input: { text?: string; items?: string[] }
  result: string
  events: { pressed: number }
}
const Note = viewInterfaces.Text as ViewToken<NoteView>
const forever = () => new Promise<never>(() => {})
const tick = () => new Promise(resolve => setTimeout(resolve))

let engine: Tidewell
let transport: LocalTransport
let shown: ViewTree

beforeEach(() => {
  transport = new LocalTransport()
  transport.onViewTree(tree => {
    shown = tree
  })
  engine = new Tidewell({ transport, views: viewInterfaces })
  shown = []
})

/** The toolkit of a main flow that lasts as long as the test. */
const mainFlow = () =>
  new Promise<FlowToolkit>(resolve => {
    void engine.start(async toolkit => {
      resolve(toolkit)
      await forever()
    })
  })

const texts = (tree: ViewTree): unknown[] =>
  tree.map(({ input, children }) => (children.length ? [input.text, texts(children)] : input.text))

test('views stand by flow and slot, and inside the view that is their parent', async () => {
  const { view, flow } = await mainFlow()
  view(1, Note, { text: 'above' })
  const home = view(0, Note, { text: 'home' })
  const child = flow(
    async ({ view }) => {
      view(0, Note, { text: 'journey' })
      await forever()
    },
    undefined,
    home,
  )
  flow(async ({ view }) => void (await view(0, Note, { text: 'prompt' })))
  expect(texts(shown)).toEqual([['home', ['journey']], 'above', 'prompt'])

  child.cancel()
  await expect(child).rejects.toBeInstanceOf(CancellationError)
  expect(texts(shown)).toEqual(['home', 'above', 'prompt'])
})

test('what a flow shows inside another view ends with the flow', async () => {
  const { view, flow } = await mainFlow()
  const home = view(0, Note, { text: 'home' })
  await flow(async () => {}, undefined, home)
  await flow(async ({ view }) => {
    view(0, Note, { text: 'page' })
    view(0, Note, { text: 'hint' }, home)
    view(1, Note, { text: 'button' }, home)
    expect(texts(shown)).toEqual([['home', ['hint', 'button']], 'page'])
  })
  expect(texts(shown)).toEqual(['home'])
})

test('answers of the display reach the handle', async () => {
  const { view } = await mainFlow()
  const note = view(0, Note, { text: 'first' })
  const { uid } = note
  const pressed = vi.fn()
  note.on('pressed', pressed)
  transport.sendViewEvent(uid, 'pressed', 3)
  transport.sendViewEvent('unknown', 'pressed', 4)
  transport.sendViewDone(uid, 'yes')
  transport.sendViewDone(uid, 'no')
  expect(await note).toBe('yes')
  expect(pressed.mock.calls).toEqual([[3]])
})

test('a view that gave way to another leaves that alone, and still gets the answer that was on its way', async () => {
  const { view, ask } = await mainFlow()
  const first = view(0, Note, { text: 'first' })
  const closed = vi.fn()
  first.signal.addEventListener('abort', closed)
  expect(first.isShown).toBe(true)
  const second = ask(0, Note, { text: 'second' })
  expect(first.isShown).toBe(false)
  expect(closed).toHaveBeenCalledOnce()
  first.updateIfShown({ text: 'late' })
  expect(() => first.update({ text: 'late' })).toThrow(
    'Trying to update a view that was removed on layer 0 (uid has changed)',
  )
  transport.sendViewDone(first.uid, 'late')
  expect(await first).toBe('late')
  first.remove()
  expect(texts(shown)).toEqual(['second'])
  transport.sendViewDone(shown[0]?.uid ?? '', 'yes')
  expect(await second).toBe('yes')
  expect(shown).toEqual([])
})

test('removing a view ends the wait for it', async () => {
  const { view } = await mainFlow()
  const note = view(0, Note, { text: 'note' })
  note.remove()
  expect(await note).toBeUndefined()
  expect(shown).toEqual([])
  expect(() => view(0, Note, {}, note)).toThrow('Provided viewParent is invalid (was it removed?)')
  expect(() => view(0, {})).toThrow("Couldn't find view in provided views map")
})

test('a flow that is over shows nothing, and the code that asks for an answer never goes on', async () => {
  const { flow, view } = await mainFlow()
  const home = view(0, Note, { text: 'home' })
  const goesOn = vi.fn()
  const loaded = deferred()
  const journey = flow(
    async toolkit => {
      toolkit.view(0, Note, { text: 'loading' })
      await loaded.promise
      const late = toolkit.view(0, Note, { text: 'late' })
      late.update({ text: 'later' })
      expect(late.isShown).toBe(false)
      await late
      goesOn()
    },
    undefined,
    home,
  )
  journey.cancel()
  await expect(journey).rejects.toBeInstanceOf(CancellationError)
  home.remove()
  loaded.resolve()
  await tick()
  expect(shown).toEqual([])
  expect(goesOn).not.toHaveBeenCalled()
})

test('the views of a flow that failed stay until its parent ends, unless they are to close with it', async () => {
  const { flow } = await mainFlow()
  const fails = async ({ view, input }: FlowToolkit<string>) => {
    view(0, Note, { text: input })
    throw new Error(input)
  }
  const parent = async ({ flow, input }: FlowToolkit<boolean>) => {
    await expect(flow(fails, 'closes', undefined, { closesOnFailure: true })).rejects.toThrow('closes')
    await expect(flow(fails, 'stays')).rejects.toThrow('stays')
    expect(texts(shown)).toEqual(['stays'])
    if (input) throw new Error('parent')
  }
  await flow(parent, false)
  expect(shown).toEqual([])
  await expect(flow(parent, true)).rejects.toThrow('parent')
  expect(shown).toEqual([])
})

test('a flow that failed can run once more, with what it remembers, in the place of its views', async () => {
  const { flow } = await mainFlow()
  const attempt = flow(async ({ flow, view, state }) => {
    state.attempts = Number(state.attempts ?? 0) + 1
    view(0, Note, { text: `attempt ${state.attempts}` })
    if (state.attempts === 1) throw new Error('failed')
    await flow(async ({ view }) => void (await view(0, Note, { text: 'works' })))
  })
  await expect(attempt).rejects.toThrow('failed')
  const again = flow(attempt)
  expect(texts(shown)).toEqual(['attempt 2', 'works'])
  transport.sendViewDone(shown[1]?.uid ?? '')
  await again
  expect(shown).toEqual([])
})

test('captions follow the language and its fallbacks, also for views that are open', async () => {
  const { view, tx, strings, language } = await mainFlow()
  view(0, Note, { items: [tx('hello', { name: 'Ada' }), tx('missing'), tx('plain')] })
  const items = () => shown[0]?.input.items
  expect(items()).toEqual(['hello', 'missing', 'plain'])
  strings({
    english: { hello: 'Hello ${name}$, bye ${name}$${nobody}$', plain: 'On ${date}$' },
    german: { hello: 'Hallo ${name}$' },
  })
  language('german', ['english'])
  expect(items()).toEqual(['Hallo Ada', 'missing', 'On ${date}$'])
  language('french')
  expect(items()).toEqual(['Hello Ada, bye Ada', 'missing', 'On ${date}$'])
})

test('from right to left, facts keep their own order within captions that are shown, and nowhere else', async () => {
  const { view, tx, strings, language } = await mainFlow()
  strings({
    arabic: { call: '${number}$ <a href="tel:${number}$">Ring</a>', page: 'https://help.example/${number}$' },
    german: { call: '${number}$ anrufen' },
  })
  const call = tx('call', { number: '44 5397' })
  const page = view(0, Note, { items: [call, tx('page', { number: 7 })] })
  language('german')
  expect(shown[0]?.input.items).toEqual(['44 5397 anrufen', 'page'])
  language('arabic')
  const [text = '', address] = (shown[0]?.input.items ?? []) as string[]
  expect([text, address]).toEqual(['\u206844 5397\u2069 <a href="tel:44 5397">Ring</a>', 'https://help.example/7'])
  expect(String(call)).toBe('44 5397 <a href="tel:44 5397">Ring</a>')
  transport.sendViewDone(shown[0]?.uid ?? '', { said: [text] })
  expect(await page).toEqual({ said: [String(call)] })
})

test('from right to left, signs stay on the side of their number', async () => {
  const { view, tx, strings, language } = await mainFlow()
  const arabic =
    '£${n}$ £${n}$, ${pounds}$${n}$, ${n}$ ${pounds}$, ${n}$ °C, ${n}$% left, ${n}$%${name}$, ${name}$ ${price}$ £9'
  strings({ arabic: { signs: arabic } })
  language('arabic')
  view(0, Note, { text: tx('signs', { n: '5.00', pounds: '£', name: 'Ana', price: '£35' }) })
  const text = String(shown[0]?.input.text).replaceAll('\u2068', '[').replaceAll('\u2069', ']')
  expect(text).toBe('[£5.00] [£5.00], [£5.00], [5.00 £], [5.00 °C], [5.00%] left, [5.00%][Ana], [Ana] [£35] £9')
})

test('each display has its own copy, in which unchanged views stay the same', async () => {
  const { view } = await mainFlow()
  let other: ViewTree = []
  transport.onViewTree(tree => {
    other = tree
  })
  const input = { text: 'still' }
  view(0, Note, input)
  const moving = view(1, Note, { text: 'moving' })
  const before = shown
  moving.update({ text: 'moved' })
  expect(shown[0]).toBe(before[0])
  expect(shown[1]).not.toBe(before[1])
  expect(other[0]).not.toBe(shown[0])
  Object.assign(shown[0]?.input ?? {}, { text: 'spoilt' })
  expect([input.text, other[0]?.input.text]).toEqual(['still', 'still'])
})

test('what a view cannot be sent is reported', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { view } = await mainFlow()
  view(0, Note, { text: 'half', items: [0 / 0, () => {}] as never })
  expect(shown[0]?.input).toEqual({ text: 'half', items: [null, null] })
  expect(report.mock.calls).toEqual([["A view can't be sent its 0: NaN"], ["A view can't be sent its 1: () => {}"]])
})

test('a display that joins gets the tree at once, and the theme as soon as there is one', async () => {
  const parameters = vi.fn()
  transport.onViewerParameters(parameters)
  await transport.initializeAsDisplay()
  expect(parameters).not.toHaveBeenCalled()
  const { view, viewerParameters } = await mainFlow()
  const theme: ViewerParameters = { theme: { qorViewsFlavor: 'mirellite' } }
  viewerParameters(theme)
  view(0, Note, { text: 'here' })

  const late = new LocalTransport()
  let tree: ViewTree = []
  const lateParameters = vi.fn()
  late.onViewTree(received => {
    tree = received
  })
  late.onViewerParameters(lateParameters)
  await engine.addTransport(late)
  await late.initializeAsDisplay()
  expect(texts(tree)).toEqual(['here'])
  expect(lateParameters).toHaveBeenCalledWith(theme)
  await expect(engine.start(forever)).rejects.toBe('Cannot start more than once per instance')
})

test('the views of another engine show in a layer and answer to their own engine', async () => {
  const remote = new LocalTransport()
  const remoteEngine = new Tidewell({ transport: remote, views: viewInterfaces })
  const answers: unknown[] = []
  void remoteEngine.start(async ({ view }) => {
    const note: ViewProxy<NoteView> = view(0, Note, { text: 'remote' })
    note.on('pressed', count => void answers.push(count))
    answers.push(await note)
  })
  const { pipeDisplayLayer } = await mainFlow()
  const piped = await pipeDisplayLayer(remote)
  expect(texts(shown)).toEqual(['remote'])
  const uid = shown[0]?.uid ?? ''
  transport.sendViewEvent(uid, 'pressed', 1)
  transport.sendViewDone(uid, 'bye')
  await tick()
  expect(answers).toEqual([1, 'bye'])
  piped.remove()
  expect(shown).toEqual([])
})
