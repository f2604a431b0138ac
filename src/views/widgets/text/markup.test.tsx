// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { Markup } from './markup.tsx'

afterEach(cleanup)

test('markup keeps what views rely on and loses what could run', async () => {
  const { container } = render(
    <Markup
      html={`<b class="orange" data-journeyid="x" onclick="steal()">Hi</b><img src="x" onerror="steal()">
        <script>steal()</script><a href="javascript:steal()">link</a>`}
    />,
  )
  await screen.findByText('Hi')
  expect(container.querySelector('b.orange[data-journeyid=x]')).toBeTruthy()
  expect(container.innerHTML).not.toContain('steal')
})

test.each([
  ['<a href="https://kintavo.example/terms">Terms</a>', 'event', 'https://kintavo.example/terms'],
  ['<a href="#done" _href="app:close">Close</a>', 'done', 'app:close'],
  ['<a href="#done">Close</a>', 'event', '#done'],
  ['<a _href="app:more"><i>More</i></a>', 'event', 'app:more'],
])('a press on %s tells the view and stays on the page', async (html, kind, target) => {
  const onLink = vi.fn()
  render(<Markup html={html} onLink={onLink} />)
  const link = await screen.findByRole('link')
  const goesOn = fireEvent.click(link.firstElementChild ?? link)
  expect(goesOn).toBe(false)
  expect(onLink).toHaveBeenCalledWith({ kind, target, text: link.textContent })
})
