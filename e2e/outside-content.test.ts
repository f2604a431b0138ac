import { expect, test } from 'vitest'
import { straightHome, withCards } from './documents.ts'
import { openPhone } from './phone.ts'

const stranger = 'https://stranger.example'

/** A card that tries every way out of a text, shown as the first thing. */
const card = {
  id: 'card',
  cardHeader: { title: 'Your prize' },
  cardContent: `
    <style>@import '${stranger}/style';</style>
    <iframe src="${stranger}/frame"></iframe>
    <form action="${stranger}/form"><input name="pin"><button>Send</button></form>
    <svg height="50"><a xlink:href="${stranger}/drawing"><text y="20">Drawing</text></a></svg>
    <a href="${stranger}/link">Claim it</a>`,
  cardActions: [{ id: 'ok', label: 'OK' }],
}

test('a text from outside runs nothing and leads nowhere; its links open in the browser', async () => {
  const popups = [{ id: 'card', cardId: 'card', condition: { type: 'always' }, executeBeforeAfterHooks: 'before' }]
  const footer = { frameworkId: { caption: 'Installation ${frameworkId}$' } }
  const initialFlow = { flowName: 'deviceCare', flowInput: { variantId: 'appHome' }, popups }
  const { app, page } = await openPhone({
    documents: { ...straightHome({ initialFlow, showFooter: true, footer }), ...withCards([card]) },
    frameworkId: `<img src="${stranger}/fact">`,
  })
  const asked: string[] = []
  page.context().on('request', request => request.url().startsWith(stranger) && asked.push(request.url()))

  const dialog = app.getByRole('dialog', { name: 'Your prize' })
  await dialog.getByRole('button', { name: 'Send' }).click()
  await dialog.getByText('Drawing').click()
  await dialog.getByRole('link', { name: 'Claim it' }).press('Enter')
  await page.getByRole('dialog', { name: 'The phone opens' }).getByRole('link', { name: '/link' }).waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  await dialog.getByRole('button', { name: 'OK' }).click()
  await app.getByText(`${stranger}/fact`).waitFor()
  expect(asked).toEqual([])
})

test('a text becomes a page only in a sandbox, where it reaches nothing of the app', async () => {
  const { app } = await openPhone()
  await app.getByRole('button', { name: 'Next' }).waitFor()
  const titles = await app.locator(':root').evaluate(async root => {
    const html = '<title>From a stranger</title>'
    const titleAfter = async (address: string, message: unknown) => {
      const frame = Object.assign(document.createElement('iframe'), { src: address })
      const hasLoaded = () => new Promise(resolve => frame.addEventListener('load', resolve))
      const loaded = hasLoaded()
      root.append(frame)
      await loaded
      // A page that becomes another hears nothing more, and loads anew.
      const heard = new Promise(resolve => frame.contentWindow?.addEventListener('message', resolve))
      frame.contentWindow?.postMessage(message, '*')
      await Promise.race([heard, hasLoaded()])
      return frame.contentDocument?.title
    }
    return [await titleAfter('text-page.html', html), await titleAfter('remote-display.html', { html })]
  })
  expect(titles).toEqual(['Page', 'Remote screen'])
})

test('the page runs the code it was built with and no other, and leaves journeys what they need', async () => {
  const { app, page, errors } = await openPhone()
  const body = 'postMessage(new Function("return 6 * 7")())'
  await page.route('**/calculator.js', route => route.fulfill({ contentType: 'text/javascript', body }))
  await app.getByRole('button', { name: 'Next' }).waitFor()
  const { headers, meta } = await app.locator(':root').evaluate(async root => ({
    headers: (await fetch(location.href)).headers.get('content-security-policy'),
    meta: root.querySelector('meta[http-equiv=Content-Security-Policy]')?.getAttribute('content'),
  }))
  expect(headers).toContain(meta)

  const works = await app.locator(':root').evaluate(async root => {
    const script = Object.assign(document.createElement('script'), { textContent: 'window.foreignScript = 1' })
    root.append(script)
    const answerOf = (worker: Worker) =>
      new Promise(resolve => worker.addEventListener('message', ({ data }) => resolve(data)))
    return {
      foreignScript: 'foreignScript' in window,
      data: await (await fetch('data:text/plain;base64,aGVyZQ==')).text(),
      worker: await answerOf(new Worker(URL.createObjectURL(new Blob(['postMessage("here")'])))),
      workerThatMakesCode: await answerOf(new Worker('calculator.js')),
      wasm: Boolean(await WebAssembly.compile(new Uint8Array([0, 97, 115, 109, 1, 0, 0, 0]))),
    }
  })
  expect(works).toEqual({ foreignScript: false, data: 'here', worker: 'here', workerThatMakesCode: 42, wasm: true })
  expect(errors.splice(0).every(error => error.includes('Content Security Policy'))).toBe(true)
})
