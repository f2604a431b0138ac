/*
 * Stops and starts the services behind the app while it is in use, for a customer's phone and for
 * a clerk's computer in a store. Each test waits for the notice of the loss before it relies on
 * the app having noticed, and for the notice to go once the services are back. What must survive
 * is the typed text, the chosen phone and the data on a phone that nobody chose.
 */
import { expect, test } from 'vitest'
import { galaxy } from '../simulator/store/galaxy.ts'
import { straightHome } from './documents.ts'
import { openServedPhone, openServedStore } from './served-services.ts'

test("an app that has started before its phone's services goes on with them, and with what was typed when they come back", async () => {
  const { app, stop, start } = await openServedPhone({ documents: straightHome() })
  await stop()
  // The reload happens while the services are away, so the app has to start without them and
  // recover without another reload.
  await app.reload()
  await app.getByRole('heading', { name: "We can't reach your phone" }).waitFor()
  await start()
  await app.getByRole('button', { name: 'Explore guides' }).click()
  // The field may have either role, and this finds it by whichever it has.
  const search = app.getByRole('searchbox').or(app.getByRole('textbox'))
  await search.fill('batt')

  const notice = app.getByText("We can't reach your phone right now")
  await stop()
  await notice.waitFor()
  await start()
  await notice.waitFor({ state: 'detached' })
  // The text is still there after the loss, which shows that the page was not drawn anew from
  // nothing.
  expect(await search.inputValue()).toBe('batt')
  await app.getByText('Make your battery last longer').click()
  await app.getByRole('heading', { name: 'Make your battery last longer' }).first().waitFor()
})

test('a service that a phone never had is missed by nobody once the app runs', async () => {
  // The phone lacks the sensor service from the start. The notice must therefore depend on the
  // services that were there, or it would never go away after the restart.
  const { app, stop, start } = await openServedPhone({ documents: straightHome() }, 'sensor')
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  const notice = app.getByText("We can't reach your phone right now")
  await stop()
  await notice.waitFor()
  await start()
  await notice.waitFor({ state: 'detached' })
})

test('a clerk whose computer loses its services reads that the installation was cut, and repeats it on the same phone', async () => {
  const phones = { Galaxy: { trustsComputer: true, box: 1 } }
  const { app, stop, start } = await openServedStore(phones, { hasSystems: true })
  await app.getByRole('button', { name: /^Reinstall the phone's system/ }).click()
  await app.getByText('Galaxy S22 has version 13 now, and gets 14.').waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByRole('button', { name: 'Erase and install' }).click()
  // The time left appears only when the installation is under way, so the stop below cuts it in
  // the middle.
  await app.getByText(/minutes? left$/).waitFor()

  await stop()
  const notice = app.getByText("We can't reach your computer right now")
  await notice.waitFor()
  await app.getByText('The system could not be installed').waitFor()
  await start()
  await notice.waitFor({ state: 'detached' })
  // The second attempt goes from here to the progress bar without a new choice of task or phone.
  await app.getByRole('button', { name: 'Try again', exact: true }).click()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByRole('progressbar', { name: 'Installing the system' }).waitFor()
  await app.getByText('The phone has its new system').waitFor()
})

test('a phone that takes the place of another while the services are away is not erased for that one', async () => {
  // The two phones are alike but for their serial number and IMEI, and both trust the computer, so
  // nothing but their identity can keep the second from being erased.
  const trusting = { usbDebugging: true, trustsComputer: true }
  const ann = { ...galaxy(), ...trusting, serialNumber: 'ANN', box: 1 }
  const ben = { ...galaxy(), ...trusting, serialNumber: 'BEN', imei: '356938035643809' }
  const { app, stop, start, phones } = await openServedStore({ Galaxy: ann, 'Healthy Android': ben })
  await app.getByRole('button', { name: /^Erase the phone/ }).click()
  await app.getByRole('button', { name: 'Leave them in' }).click()
  const erase = app.getByRole('button', { name: 'Erase everything' })
  // The page has to show the first phone before the services stop, so that the consent is for that
  // one.
  await app.getByText('Its serial number is ANN.').waitFor()
  await stop()
  // The first phone leaves box 1 before the second takes it, all while the app can't see it.
  phones.Galaxy?.change({ box: undefined })
  phones['Healthy Android']?.change({ box: 1 })
  await erase.click()
  await app.getByText('All that was on the Galaxy S22 is still there').waitFor()
  await start()
  await app.getByText('Connected now: Galaxy S22 (BEN). Before: Galaxy S22 (ANN).').waitFor()
  // Besides the message, the second phone's own state is compared, since an erasure would show
  // there.
  const { content, trustsComputer } = phones['Healthy Android']?.current ?? {}
  expect({ content, trustsComputer }).toEqual({ content: ben.content, trustsComputer: true })
})
