// @vitest-environment jsdom
import { expect, onTestFinished, test } from 'vitest'
import { ignoreStrayPresses } from './stray-presses.ts'

/** Presses what stands at that place, as the `count`th of quick presses there. */
function press(element: Element | null | undefined, x: number, count: number, pointerType = 'mouse'): void {
  const details = { bubbles: true, cancelable: true, clientX: x, detail: count, pointerType }
  element?.dispatchEvent(new PointerEvent('click', details))
}

test('a double press never reaches what came up below the finger, and everything else does', () => {
  document.body.innerHTML = '<button>Show</button><label>All<input type="checkbox"></label>'
  onTestFinished(ignoreStrayPresses(document))
  const heard: (string | null)[] = []
  document.body.onclick = ({ target }) => void heard.push((target as Element).textContent)
  const [show, label] = document.body.children

  press(show, 10, 1)
  press(show, 10, 2)
  show?.replaceWith(Object.assign(document.createElement('button'), { textContent: 'Done' }))
  const done = document.querySelector('button')
  press(done, 12, 3)
  press(done, 12, 1, 'touch')
  expect(heard).toEqual(['Show', 'Show'])

  press(done, 12, 1)
  press(label, 80, 2)
  expect(heard).toEqual(['Show', 'Show', 'Done', 'All', ''])
  expect(document.querySelector('input')?.checked).toBe(true)
})
