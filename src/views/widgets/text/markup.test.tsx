/*
 * Draws texts with `Markup` and checks what reaches the page: which markup survives, which is
 * lost, and what a press or a key on a link tells. The cleaner is fetched with the first markup
 * drawn and then kept for the whole module, so the tests wait with `find` queries before they look
 * at elements. The last test goes the whole way, from captions made by `tx` in a flow, through the
 * transport, to the drawn lines.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { viewInterfaces } from '#contracts'
import { LocalTransport, Tidewell, type ViewTree } from '#engine'
import { Markup } from './markup.tsx'
import { OpenLink } from './open-link.ts'

// All rows of a table draw into the same document. Without this, `findByRole('link')` would meet
// the links of earlier rows and fail, as it accepts just one.
afterEach(cleanup)

test('markup keeps what views rely on', async () => {
  // The button has its `type` here already, because the cleaner sets one on every button, and the
  // comparison is by the exact string.
  const kept =
    '<b class="orange" id="hi">Hi</b><button actionid="1" data-action="go" type="button">Go</button><img src="x.png">'
  const { container } = render(<Markup html={kept} component="div" />)
  // Until the cleaner is there, the text stands without its tags as "HiGo". An exact "Hi" is found
  // only once the `<b>` is drawn.
  await screen.findByText('Hi')
  expect(container.firstElementChild?.innerHTML).toBe(kept)
})

test.each([
  ['a handler', '<img src="x" onerror="steal()">'],
  ['a script', '<script>steal()</script>'],
  ['an address that runs', '<a href="javascript:steal()">link</a>'],
  ['a form', '<form action="https://steal.example"><button formaction="https://steal.example">Send</button></form>'],
  [
    'a link in a drawing',
    '<svg><a xlink:href="https://steal.example" href="https://steal.example"><text>x</text></a></svg>',
  ],
  ['a style sheet', '<style>@import "https://steal.example"</style>'],
  ['a frame', '<iframe src="https://steal.example"></iframe>'],
  [
    'the names of the page itself',
    '<p id="dtl-container"></p><svg id="main" class="MuiBackdrop-root main-1x2y-PopUp" />',
  ],
  [
    'what lies over the page',
    '<p style="inset: 0; position: fixed">steal</p><p popover="auto"></p><dialog open></dialog>',
  ],
])('markup loses %s', async (_, html) => {
  const { container } = render(<Markup html={`<i>Hi</i>${html}`} />)
  await screen.findByText('Hi')
  // Looks through the attributes of all elements that are left, whatever their names. The word may
  // stay as text, as in the paragraph that loses its `position`.
  const attributes = [...container.querySelectorAll('*')].flatMap(element => [...element.attributes])
  expect(attributes.filter(({ value }) => value.includes('steal'))).toEqual([])
  // `i ~` looks only at what follows the `<i>` in the text, as the element around it has Mui
  // classes of its own.
  expect(container.querySelector('i ~ :is(#dtl-container, #main, [class*=Mui], [class*=main-])')).toBeNull()
  expect(container.querySelector('form, style, iframe, script, dialog, [popover], [style*=position]')).toBeNull()
})

test.each([
  ['<a href="https://kintavo.example/terms">Terms</a>', 'event', 'https://kintavo.example/terms'],
  ['<a href="#done" _href="app:close">Close</a>', 'done', 'app:close'],
  ['<a _href="app:more"><i>More</i></a>', 'event', 'app:more'],
])('a press on %s tells the view, or else the display, and stays on the page', async (html, kind, target) => {
  const onLink = vi.fn()
  const openLink = vi.fn()
  // Called without an answer, it leaves `onLink` undefined, and the press falls to `OpenLink`.
  const draw = (answer?: typeof onLink) => (
    <OpenLink value={openLink}>
      <Markup html={html} onLink={answer} />
    </OpenLink>
  )
  const { rerender } = render(draw(onLink))
  const link = await screen.findByRole('link')
  // `fireEvent` returns false when the default was prevented, so the browser would not leave the
  // page. In the last row the press lands on the inner `<i>`, and the link around it must still be
  // found.
  expect(fireEvent.click(link.firstElementChild ?? link)).toBe(false)
  expect(onLink).toHaveBeenCalledWith({ kind, target, text: link.textContent })
  expect(openLink).not.toHaveBeenCalled()

  // The same `html` gives the same memoized content, so React does not write the inner markup
  // anew.
  rerender(draw())
  // A redraw leaves the text's elements, and with them the focus, where they are.
  expect(screen.getByRole('link')).toBe(link)
  fireEvent.click(link)
  expect(openLink).toHaveBeenCalledWith(target)
})

test('whatever element can be pressed, the keyboard reaches and presses it', async () => {
  const onLink = vi.fn()
  // Three elements that browsers don't press by key, and an anchor, which they do.
  const html =
    '<span _href="app:more">More</span><b class="event">Help</b><i actionid="1">Go</i><a href="#done">End</a>'
  render(<Markup html={html} onLink={onLink} />)
  for (const link of await screen.findAllByRole('link')) {
    expect(link.tabIndex).toBe(0)
    // On the anchor this does nothing, since `pressByKey` leaves anchors to the browser. Its one
    // call comes from the click on "End" below, which makes four calls, not five.
    fireEvent.keyDown(link, { key: 'Enter' })
  }
  fireEvent.click(screen.getByText('End'))
  // Without `_href` the target is the `href`, which the cleaner sets to "#event" where there is
  // none. "#done" closes only together with `_href`, so here it stays an event.
  expect(onLink.mock.calls.map(([{ kind, target }]) => `${kind} ${target}`)).toEqual([
    'event app:more',
    'event #event',
    'event #event',
    'event #done',
  ])
})

test('a fact that a caption is filled with stays the text that it is', async () => {
  // A tag, quotes, an entity and a lone `<`: each would change or vanish if it were read as
  // markup.
  const fact = `<img src=x>" & 'co' &lt; <`
  const transport = new LocalTransport()
  let shown: ViewTree = []
  transport.onViewTree(tree => {
    shown = tree
  })
  const plain = await new Promise(resolve => {
    // The flow hands its result out through `resolve` and then waits on a promise that never
    // settles, so the start itself can't be awaited.
    void new Tidewell({ transport, views: viewInterfaces }).start(async ({ view, views, tx }) => {
      const captions = {
        plain: tx('Phone: ${fact}$', { fact }),
        rich: tx('<b title="${fact}$">Phone</b>: ${fact}$', { fact }),
        nested: tx('Phone: ${name}$', { name: tx('<b>${fact}$</b>', { fact }) }),
      }
      view(0, views.Text, captions)
      resolve(JSON.parse(JSON.stringify({ text: `${captions.plain}`, json: captions.plain })))
      await new Promise(() => {})
    })
  })
  expect(plain).toEqual({ text: `Phone: ${fact}`, json: `Phone: ${fact}` })

  const texts = Object.values(shown[0]?.input ?? {}) as string[]
  const { container } = render(texts.map(text => <Markup key={text} component="p" html={text} />))
  // Only the `<b>` of the rich caption reads exactly "Phone", so this waits until cleaned markup
  // is drawn.
  await screen.findAllByText('Phone')
  // Word joiners have no width. They are taken out before the lines are compared with what a
  // reader sees.
  const unseen = /\u2060/g
  const lines = [...container.querySelectorAll('p')].map(line => line.textContent.replace(unseen, ''))
  expect(lines).toEqual([`Phone: ${fact}`, `Phone: ${fact}`, `Phone: ${fact}`])
  expect(container.querySelector('img')).toBeNull()
  // The quote in the fact must not end the attribute early.
  expect(container.querySelector('[title]')?.getAttribute('title')).toBe(fact)
})
