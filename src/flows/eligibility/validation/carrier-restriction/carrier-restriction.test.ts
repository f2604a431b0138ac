// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest'
import { CarrierRestrictionChecker } from './carrier-restriction-checker.ts'
import type { OpenHiddenPage } from './hidden-page.ts'
import { verifyResult } from './restriction-marks.ts'

// The tests switch to fake timers, and leaving those in place would freeze whatever runs next.
afterEach(() => void vi.useRealTimers())

const imei = '354078122334012'
const form = '<form><input name="imei"><button type="submit"></button></form>'
const result = (...texts: string[]) => texts.map(text => `<p class="result">${text}</p>`).join('')

/** Sites whose pages follow one another whenever something is pressed or sent, by their addresses. */
function sites(pages: Record<string, string[]>) {
  const entered: string[] = []
  // Nothing loads during the call itself: the first page waits for a timer, so the caller can
  // register its listener before `loaded` is called.
  const open: OpenHiddenPage = address => {
    let loaded = () => {}
    const frame = document.body.appendChild(document.createElement('iframe'))
    const page = frame.contentWindow as unknown as typeof globalThis
    // A copy, because `shift` uses the list up. An address without pages gets one blank page.
    const waiting = [...(pages[address] ?? [])]
    // Notes what the input holds before the next page replaces it. With no page waiting the
    // present one stays, which `option_5` needs to read its result.
    const leave = (event?: Event) => {
      event?.preventDefault()
      entered.push(page.document.querySelector('input')?.value ?? '')
      if (waiting.length > 0) setTimeout(load)
    }
    // A script's `submit()` fires no submit event, so the method itself has to lead on.
    page.HTMLFormElement.prototype.submit = leave
    const load = () => {
      page.document.body.innerHTML = waiting.shift() ?? ''
      // Clicks on buttons bubble up to here, and the handler outlasts each change of `innerHTML`.
      page.document.body.onclick = leave
      loaded()
    }
    setTimeout(load)
    return {
      onLoaded: listener => {
        loaded = listener
      },
      run: async script => page.eval(script),
      remove: () => {},
    }
  }
  return { open, entered }
}

// In the first row "C -" is dropped as unsure. In the second, "-" is passed over, "Use: ○" shrinks
// to its mark, and "×" is cut off because one verdict is enough. `option_6` has no procedure and
// ends in the fallback pair.
test.each([
  [
    'option_1',
    ['<button name="next"></button>', form, result('A x', 'B \u25b3 soon', 'C -')],
    ['A x', 'B \u25b3 soon'],
  ],
  ['option_2', [form, result('-', 'Use: \u25cb', '\u00d7')], ['\u25cb']],
  ['option_3', [form, result('\u25cb')], ['\u25cb']],
  ['OPTION_4', ['<input><button name="next"></button>', result('', 'Network \u00d7')], ['Network \u00d7']],
  ['option_5', [form + result('\u25cf')], ['\u25cf']],
  ['option_6', [form], []],
])('%s leads through the pages of a site to what they say', async (carrierOption, pages, findings) => {
  vi.useFakeTimers()
  const { open, entered } = sites({ 'https://carrier.example': pages })
  const brandList = { carrier: { carrierOption, url: 'https://carrier.example' }, unknown: {} }
  const checking = new CarrierRestrictionChecker({ brandList }, open).validate(imei)
  // Longer than the 3000 ms that `option_5` sleeps before it reads the result.
  await vi.advanceTimersByTimeAsync(4000)
  const expected = findings.flatMap(finding => ['carrier', finding])
  expect(await checking).toEqual(expected.length > 0 ? expected : ['No restriction found', '-'])
  // Pages without an input add empty texts, so the number is merely one entry among others.
  if (findings.length > 0) expect(entered).toContain(imei)
})

test('a site that never answers holds up the others no longer than they may take', async () => {
  vi.useFakeTimers()
  // The page of `a` has neither result nor form, so `option_2` presses nothing and no further page
  // loads.
  const { open } = sites({ a: ['<p></p>'], b: [form, result('\u25cb')] })
  const site = (url: string) => ({ carrierOption: 'option_2', url })
  const checking = new CarrierRestrictionChecker({ brandList: { a: site('a'), b: site('b') } }, open).validate(imei)
  await vi.advanceTimersByTimeAsync(40_000)
  expect(await checking).toEqual(['b', '\u25cb'])
})

// Marks are tried in their declared order, so the circle wins over the "x" in the last text.
test('the letter x is a mark only by itself', () => {
  expect(['Next x', 'Next', 'Galaxy \u25cb x'].map(verifyResult)).toEqual(['x', undefined, '\u25cb'])
})
