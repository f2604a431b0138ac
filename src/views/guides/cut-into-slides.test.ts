// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { cutIntoSlides } from './cut-into-slides.ts'

// Each row holds an article and the slides expected from it. In the fifth, two blank headings and
// a rule give no slide, and only the last heading remains.
test.each([
  ['<p>One</p><p>Two</p>', ['<p>One</p><p>Two</p>']],
  ['<h2>A</h2><p>a</p><h2>B</h2><p>b</p>', ['<h2>A</h2><p>a</p>', '<h2>B</h2><p>b</p>']],
  ['<p>First</p><div><h2>A</h2></div><div>a</div>', ['<p>First</p>', '<div><h2>A</h2></div><div>a</div>']],
  ['Words <h2>A</h2>of its own', ['Words ', '<h2>A</h2>of its own']],
  ['<h2>&nbsp;</h2><hr><h2 class="x"> <br></h2><h2><b>A</b></h2>', ['<h2><b>A</b></h2>']],
  ['', []],
])('%s', (html, slides) => {
  expect(cutIntoSlides(html)).toEqual(slides)
})

test('what an article holds never becomes a part of the page, where it could run', () => {
  const article = new DOMParser().parseFromString('<h2>A</h2><img src="x" onerror="steal()">', 'text/html')
  const image = article.querySelector('img')
  // The parser returns this prepared document whatever it is given, so the test can hold on to the
  // image. That is why an empty string gives one slide below.
  vi.spyOn(DOMParser.prototype, 'parseFromString').mockReturnValue(article)
  expect(cutIntoSlides('')).toHaveLength(1)
  // Appending a node to an element of another document would change its ownerDocument.
  expect(image?.ownerDocument).toBe(article)
})
