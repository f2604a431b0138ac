/*
 * Runs the host page from the documentation against the real app, so that the example can't go
 * stale unnoticed. The page is cut out of the Markdown text, and routes answer for it, for the
 * configuration and for the terms. The same steps then run with the app in the page's frame, and
 * with the app as the page itself.
 */
import { existsSync, readFileSync } from 'node:fs'
import { inject, test } from 'vitest'
import { failOnErrors, newContext } from './phone.ts'

/** The host page that the documentation shows, for the folder that the app is served from here. */
const [example = ''] = /<!doctype html>.*<\/script>/s.exec(readFileSync('docs/host-app.md', 'utf8')) ?? []
/**
 * The example names the folder `release/`, while the app is served from `app/` here.
 */
const hostPage = example.replaceAll('release/', 'app/')
const [, script = ''] = /<script>(.*)<\/script>/s.exec(hostPage) ?? []

test.each(['in a frame', "as the web view's own page"])('a host page of a few lines runs the app %s', async place => {
  const context = await newContext({ width: 390, height: 844 })
  failOnErrors(context, /The host has no answer/)
  const address = inject('address')
  await context.route(`${address}host.html`, route => route.fulfill({ body: hostPage, contentType: 'text/html' }))
  // The configuration comes straight from the repository's folder, and a document that isn't there
  // gets a 404.
  await context.route(`${address}configuration/**`, (route, request) => {
    const file = `.${new URL(request.url()).pathname}`
    return route.fulfill(existsSync(file) ? { path: file } : { status: 404 })
  })
  await context.route('https://www.kintavo.example/**', route => route.fulfill({ body: 'Terms' }))
  const page = await context.newPage()
  const isFramed = place === 'in a frame'
  // Without a host page around the app, the script alone is put in, and it runs before the app's
  // own scripts.
  if (!isFramed) await page.addInitScript(script)
  await page.goto(address + (isFramed ? 'host.html' : 'app/'))
  if (isFramed) await page.getByTitle('Starting').waitFor({ state: 'detached' })

  const app = isFramed ? page.frameLocator('[title="Quillor"]') : page
  const next = app.getByRole('button', { name: 'Next' })
  await next.click()
  await next.click()
  // The wait begins before the click, or the new page could open unheard.
  const terms = context.waitForEvent('page')
  await app.getByRole('link', { name: 'Terms of use' }).click()
  await (await terms).waitForURL('https://www.kintavo.example/terms')
  await app.getByRole('button', { name: 'Get started' }).click()
  await app.getByRole('button', { name: 'Run a quick check' }).click()
  await app.getByRole('heading', { name: "Here's how your phone is doing" }).waitFor()
})
