import { sleep } from '#shared'
import type { HiddenPage } from './hidden-page.ts'
import { findVerdict } from './restriction-marks.ts'

/** How a site's IMEI page is worked. */
export enum CarrierRestrictionOption {
  Option1 = 'option_1',
  Option2 = 'option_2',
  Option3 = 'option_3',
  Option4 = 'option_4',
  Option5 = 'option_5',
}

/** Where the parts of a site's pages are, as selectors. */
export interface PageParts {
  /** Leads on from a page in between. */
  next: string
  form: string
  input: string
  submit: string
  result: string
}

export const usualParts: PageParts = {
  next: '[name=next]',
  form: 'form',
  input: 'input[name=imei]',
  submit: '[type=submit]',
  result: '.result',
}

/** Answers what the site says once the page tells it, and nothing while more pages are to come. */
type PageProcedure = (page: PageHands, imei: string, parts: PageParts) => Promise<string[] | undefined>

/** How long a site takes to show what it has found without another page, in milliseconds. */
const searchTime = 3000

const verdictIn = (texts: string[]) => texts.map(findVerdict).filter(mark => mark !== undefined)
const textsWithVerdict = (texts: string[]) => texts.filter(findVerdict)

/** What is done on each page that a site has loaded. */
export const pageProcedures: Readonly<Record<CarrierRestrictionOption, PageProcedure>> = {
  async option_1(page, imei, { next, input, form, result }) {
    if (await page.has(next)) await page.press(next)
    else if (await page.has(input)) {
      await page.enter(input, imei)
      await page.submit(form)
    } else return textsWithVerdict(await page.texts(result))
    return undefined
  },
  async option_2(page, imei, { input, form, result }) {
    if (await page.has(result)) return verdictIn(await page.texts(result)).slice(0, 1)
    if (await page.has(form)) {
      await page.enter(input, imei)
      await page.submit(form)
    }
    return undefined
  },
  async option_3(page, imei, { input, submit, result }) {
    if (!(await page.has(input))) return verdictIn((await page.texts(result)).slice(0, 1))
    await page.enter(input, imei)
    await page.press(submit)
    return undefined
  },
  async option_4(page, imei, { next, result }) {
    if (await page.has(result)) return textsWithVerdict(await page.texts(result)).slice(0, 1)
    if (await page.has(next)) {
      await page.enter('input', imei)
      await page.press(next)
    }
    return undefined
  },
  async option_5(page, imei, { input, submit, result }) {
    if (!(await page.has('input'))) return undefined
    await page.enter(input, imei)
    await page.press(submit)
    await sleep(searchTime)
    return verdictIn((await page.texts(result)).slice(0, 1))
  },
}

/** Works a page by its selectors. What is entered reaches the page's script as a text alone. */
export function handsOn({ run }: HiddenPage) {
  const all = (selector: string) => `document.querySelectorAll(${JSON.stringify(selector)})`
  return {
    has: async (selector: string) => (await run(`${all(selector)}.length > 0`)) === true,
    texts: async (selector: string) => {
      const texts = await run(`[...${all(selector)}].map(element => element.textContent.trim()).filter(Boolean)`)
      return texts as string[]
    },
    press: (selector: string) => run(`${all(selector)}[0].click()`),
    submit: (selector: string) => run(`${all(selector)}[0].submit()`),
    enter: (selector: string, value: string) =>
      run(`(field => {
        field.focus()
        field.value = ${JSON.stringify(value)}
        field.dispatchEvent(new Event('input', { bubbles: true }))
        field.dispatchEvent(new Event('change', { bubbles: true }))
      })(${all(selector)}[0])`),
  }
}

type PageHands = ReturnType<typeof handsOn>
