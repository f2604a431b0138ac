/*
 * Checks how dialogs stack and who gets a press on Back. The stacking tests add dialogs by
 * `rerender`, since the order of opening counts and not the place in the tree. The Back tests
 * render an `Arrow` whose own handler stands for the flow, beside pages, cards, lists or questions
 * that may claim the press first, and then compare how often each handler was called.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ListField } from '../buttons/list-field.tsx'
import { useBarBack, useClosedByBack, usePressBack } from '../home/back-capture.ts'
import { ViewLayers } from '../home/view-layers.tsx'
import { dialogPlace } from './dialog-place.ts'
import { ViewDialog } from './view-dialog.tsx'

/**
 * `ViewDialog` writes its layer as an inline style on the dialog's root. Where no root is found
 * this is NaN, which fails every comparison.
 */
const layerOf = (title: string) => Number(screen.getByText(title).closest<HTMLElement>('.MuiDialog-root')?.style.zIndex)

test('the dialog that opened last lies on top, wherever it stands', () => {
  const dialogs = (...titles: string[]) => titles.map(title => <ViewDialog key={title} disablePortal title={title} />)
  const { rerender } = render(dialogs('First'))
  // The key keeps the first dialog mounted, so the second opens later though it stands before it.
  // The first then has one dialog above it and its z-index drops by 1.
  rerender(dialogs('Second', 'First'))
  expect(layerOf('Second')).toBeGreaterThan(layerOf('First'))
  rerender(dialogs('Second', 'Third', 'First'))
  expect(layerOf('Third')).toBeGreaterThan(layerOf('Second'))
})

test('assistive technology finds the dialog on top, and none of those below', () => {
  const card = <ViewDialog key="card" title="Card" />
  const question = <ViewDialog key="question" disablePortal title="Question" />
  // `getAllByRole` leaves out what is hidden from assistive technology, so a covered dialog does
  // not show up in this list.
  const found = () => screen.getAllByRole('dialog').map(dialog => dialog.textContent)
  const { rerender } = render(<main>{card}</main>)
  rerender(<main>{[question, card]}</main>)
  expect(found()).toEqual(['Question'])
  rerender(<main>{card}</main>)
  expect(found()).toEqual(['Card'])
  rerender(<main>{[card, question]}</main>)
  // Now the lower dialog goes first, and the one on top must stay within reach.
  rerender(<main>{question}</main>)
  expect(found()).toEqual(['Question'])
})

test('a question of one part of the page is found though another one covers all of it', () => {
  const place = document.body.appendChild(document.createElement('section'))
  const question = (
    <dialogPlace.Provider value={place}>
      <ViewDialog title="Go on without the phone?" />
    </dialogPlace.Provider>
  )
  const { rerender } = render(<ViewDialog key="all" title="Log out?" />)
  // The question mounts while a dialog without a place is open, so `useDialogPlace` gives null and
  // the question covers the whole page too. Inside `place` it would lie below the other dialog's
  // reach.
  rerender([<ViewDialog key="all" title="Log out?" />, <main key="part">{question}</main>])
  const [found, ...others] = screen.getAllByRole('dialog')
  expect([found?.textContent, others]).toEqual(['Go on without the phone?', []])
  // The focus may rest on an element around the one with the role, so the search starts two
  // parents up.
  expect(found?.parentElement?.parentElement?.contains(document.activeElement)).toBe(true)
  // The test put this element into the body itself, so unmounting the views does not remove it.
  place.remove()
})

const Arrow = ({ onBack }: { onBack: () => void }) => <button type="button" onClick={usePressBack(onBack)} />

function Page({ onBack }: { onBack: () => void }) {
  useBarBack(onBack)
  return null
}

test("the arrow over one part of the page is for that part's page, and for its flow while a question lies over it", () => {
  const [flow, page, elsewhere] = [vi.fn(), vi.fn(), vi.fn()]
  const places = [document.createElement('section'), document.createElement('section')]
  const parts = (question?: string) => [
    <dialogPlace.Provider key="here" value={places[0] ?? null}>
      <Arrow onBack={flow} />
      <Page onBack={page} />
      {question && <ViewDialog title={question} />}
    </dialogPlace.Provider>,
    <dialogPlace.Provider key="elsewhere" value={places[1] ?? null}>
      <Page onBack={elsewhere} />
    </dialogPlace.Provider>,
  ]
  const { container, rerender } = render(parts())
  const press = () => fireEvent.click(container.querySelector('button') as Element)
  press()
  rerender(parts('End this journey?'))
  press()
  // The first press goes to `page`. The second comes while the question is open, passes `page` by
  // and goes to `flow`. The page of the other part gets neither, though it stands later in the
  // tree.
  expect([page, flow, elsewhere].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0])
})

function Card({ onClose }: { onClose: () => void }) {
  useClosedByBack(onClose)
  return null
}

test('on a phone, Back is for a question, and then for the card below it', () => {
  const [flow, card] = [vi.fn(), vi.fn()]
  const page = (question?: string) => (
    <>
      <Arrow onBack={flow} />
      <Card onClose={card} />
      {question && <ViewDialog disablePortal title={question} />}
    </>
  )
  const { container, rerender } = render(page('Sure?'))
  const press = () => fireEvent.click(container.querySelector('button') as Element)
  press()
  expect([flow, card].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  rerender(page())
  press()
  // With the question gone the second press reaches the card, and `flow` stays at 1.
  expect([flow, card].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})

test('Back closes an open list, and nothing else', () => {
  const flow = vi.fn()
  const { container } = render(
    <>
      <Arrow onBack={flow} />
      <ListField values={[{ value: '64', label: '64 GB' }]} onPick={vi.fn()} value="" />
    </>,
  )
  fireEvent.mouseDown(screen.getByRole('combobox'))
  const press = () => fireEvent.click(container.querySelector('button') as Element)
  press()
  // `hidden: true` finds the field even while the list hides the rest of the page from assistive
  // technology.
  expect([screen.getByRole('combobox', { hidden: true }).ariaExpanded, flow.mock.calls.length]).toEqual(['false', 0])
  press()
  expect(flow).toHaveBeenCalledOnce()
})

test('the arrow passes by a page that another one covers', () => {
  const [flow, page] = [vi.fn(), vi.fn()]
  const pages = (...above: string[]) => (
    <>
      <Arrow onBack={flow} />
      <ViewLayers>
        <Page key="below" onBack={page} />
        {above.map(text => (
          <p key={text}>{text}</p>
        ))}
      </ViewLayers>
    </>
  )
  // The text above does not ask for Back itself, yet it covers the page, so the press falls to
  // `flow`. Once the text is gone, the page below gets the next one.
  const { container, rerender } = render(pages('Above'))
  const press = () => fireEvent.click(container.querySelector('button') as Element)
  press()
  expect([flow, page].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
  rerender(pages())
  press()
  expect([flow, page].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})
