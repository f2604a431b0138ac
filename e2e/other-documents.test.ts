/*
 * Opens the app with documents that differ from the packaged ones, and checks that terms, pop-ups,
 * hooks and the start follow them. Each test builds its documents with `straightHome`, some add
 * cards with `withCards`, and all but one end or pass at the landing page. A restart loads the app
 * again on the same phone, which shows what it remembers.
 */
import { expect, test } from 'vitest'
import home from '../configuration/applications_user_mobile_dockyra.json'
import { straightHome, withCards } from './documents.ts'
import { openPhone } from './phone.ts'

const landingPage = { name: 'How can we help?' }

test('terms come first where the document wants them: each point ticked off, its links open, a second page', async () => {
  const { app, page, restart } = await openPhone({
    documents: straightHome({
      landingPageSettings: { showTnCDeclineButton: true },
      termsAndConditions: {
        useCheckboxes: {
          checkboxDescriptions: ['terms_and_conditions_i_agree_point_1', 'terms_and_conditions_i_agree_point_3'],
          checkboxLabels: ['I agree', 'I have read them'],
        },
      },
      showAdditionalTandC: true,
    }),
  })
  const accept = app.getByRole('button', { name: 'Accept' })
  // Declining is no dead end: the terms come back and can still be accepted.
  await app.getByRole('button', { name: 'Decline' }).click()
  await app.getByRole('button', { name: 'Back to the terms' }).click()

  await app.getByRole('link', { name: 'Privacy notice' }).click()
  await page.getByRole('dialog', { name: 'The phone opens' }).getByRole('link', { name: '/privacy' }).waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()

  // With checkboxes, the button stays disabled until the points are ticked.
  expect(await accept.isDisabled()).toBe(true)
  await app.getByLabel('I agree').check()
  await app.getByLabel('I have read them').check()
  await accept.click()
  // This box is on the second page, which `showAdditionalTandC` adds, and it is accepted by a
  // button of the same name.
  await app.getByLabel('I have read and understood this.').check()
  await accept.click()
  await app.getByRole('heading', landingPage).waitFor()

  // The terms were accepted before the restart, so the landing page comes at once.
  await restart()
  await app.getByRole('heading', landingPage).waitFor()
})

const offer = {
  id: 'tradeIn',
  cardHeader: { title: 'Your phone is worth something' },
  cardMedia: { image: { icon: 'sell' } },
  cardContent: 'Trade it in and save on your next one.',
  cardActions: [
    {
      id: 'see',
      label: 'See my offer',
      typeData: { actionType: 'companionURL', url: 'https://kintavo.example/offer' },
    },
    { id: 'later', label: 'Not now', typeData: { actionType: 'dismiss' } },
  ],
}

test('of all pop-ups only the first that is due comes over the landing page, here one for newcomers', async () => {
  const before = { executeBeforeAfterHooks: 'before' }
  // The first pop-up has the better priority, but its condition asks for iOS. On this phone it
  // isn't due, so the second one is shown.
  const popups = [
    { ...before, id: 'forIphones', cardId: 'deviceStatus', priority: 1, condition: { type: 'os', os: 'ios' } },
    { ...before, id: 'forNewcomers', cardId: 'tradeIn', priority: 2, condition: { type: 'diagnosticsNewUser' } },
  ]
  const initialFlow = { flowName: 'deviceCare', flowInput: { variantId: 'appHome' }, popups }
  const { app, page, restart } = await openPhone({
    documents: { ...straightHome({ initialFlow }), ...withCards([offer]) },
  })
  const card = app.getByRole('dialog', { name: offer.cardHeader.title })
  await card.waitFor()
  await card.getByRole('button', { name: 'See my offer' }).click()
  await page.getByRole('link', { name: 'kintavo.example/offer' }).waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  // Following the offer closes the card as well, so the customer returns to the landing page.
  await card.waitFor({ state: 'detached' })

  await restart()
  // `count` doesn't wait, so the landing page must be there before the absence of the card means
  // anything.
  await app.getByRole('heading', landingPage).waitFor()
  expect(await card.count()).toBe(0)
})

test('hooks run before and after a journey, and the landing page is there again', async () => {
  // `say` makes a card and `popup` a flow that shows it. They meet by the card's id, so `welcome`
  // and `thanks` have to be spelt alike in both.
  const say = (id: string, title: string) => ({ id, cardHeader: { title }, cardActions: [{ id: 'ok', label: 'OK' }] })
  const popup = (cardId: string) => ({
    flowName: 'popup',
    flowInput: { isHook: true, popups: [{ id: cardId, cardId, condition: { type: 'always' } }] },
  })
  // The journey's id is what the menu's link names in `journeyId`. The hooks are listed by when
  // they run, and `useHooks` is set along with them.
  const journey = {
    id: 'terms',
    caption: 'Terms',
    handlerData: { flow: 'termsAndConditions', flowInput: { variantId: 'read' } },
    secondary: true,
    useHooks: true,
    hooks: { before: [popup('welcome')], after: [popup('thanks')] },
  }
  const overFlowMenu = {
    show: true,
    menuIcon: { icon: 'menu' },
    links: [{ id: 'terms', caption: 'Terms', journeyId: 'terms' }],
  }
  const { app } = await openPhone({
    documents: {
      ...straightHome({ journeys: [journey], appBarSettings: { overFlowMenu } }),
      ...withCards([say('welcome', 'Here are our terms'), say('thanks', 'Thanks for reading')]),
    },
  })
  await app.getByRole('heading', landingPage).waitFor()
  await app.getByRole('button', { name: 'Menu' }).click()
  await app.getByRole('button', { name: 'Terms' }).click()
  await app.getByRole('dialog', { name: 'Here are our terms' }).waitFor()
  await app.getByRole('button', { name: 'OK' }).click()

  await app.getByRole('heading', { name: 'Terms of use' }).waitFor()
  // Leaving the terms ends the journey, and only then does the pop-up of the `after` hook appear.
  await app.getByRole('button', { name: 'Back' }).click()
  await app.getByRole('dialog', { name: 'Thanks for reading' }).waitFor()
  await app.getByRole('button', { name: 'OK' }).click()
  await app.getByRole('heading', landingPage).waitFor()
})

test('the console names what is probably misspelt in a document', async () => {
  // The key ends in `ID` where the app knows `journeyId`, and the message is to name both.
  const overFlowMenu = { links: [{ id: 'terms', caption: 'Terms', journeyID: 'terms' }] }
  const { page, restart } = await openPhone({ documents: straightHome({ appBarSettings: { overFlowMenu } }) })
  // The listening starts before the restart, because the message comes while the app loads.
  const named = page.waitForEvent('console', message => message.text().includes('journeyID: is it journeyId?'))
  await Promise.all([named, restart()])
})

test('an app opened for one journey offers its newer version first, and closes with the journey', async () => {
  const { checkForUpdate, onBoardingDetails } = home
  const handlerData = { flow: 'termsAndConditions', flowInput: { variantId: 'read' } }
  // The introduction is cut to its first page, so `Get started` can be pressed without going
  // through the others.
  const documents = straightHome({
    checkForUpdate: { ...checkForUpdate, checkForUpdate: true },
    onBoardingDetails: { ...onBoardingDetails, introList: onBoardingDetails.introList.slice(0, 1) },
    journeys: [{ id: 'terms', caption: 'Terms', handlerData }],
  })
  const { app, page, restart } = await openPhone({ documents }, 'Worn Android')
  await app.getByRole('dialog', { name: 'A new version is ready' }).getByRole('button', { name: 'Not now' }).click()
  await app.getByRole('button', { name: 'Get started' }).click()
  await app.getByRole('heading', landingPage).waitFor()

  // An init script takes effect from the next load on, so the journey is launched only after the
  // restart. The first start above is an ordinary one that ends on the landing page.
  await page.addInitScript(() => Object.assign(window, { autoLaunchFlow: { journeyId: 'terms' } }))
  await restart()
  await app.getByRole('heading', { name: 'Terms of use' }).waitFor()
  await app.getByRole('button', { name: 'Back' }).click()
  // Going back from a journey that was launched this way closes the app instead of leading to the
  // landing page.
  await app.getByRole('heading', { name: 'Quillor is closed' }).waitFor()
})

// Two sets of terms come one after the other from the hook: the first has to be accepted, and the
// second can only be left by `back`.
test('an iPhone gets past terms that can only be read, though its splash page was to stay and its first page is unknown', async () => {
  const terms = (variantId: string) => ({ flowName: 'termsAndConditions', flowInput: { variantId } })
  const { app, page, errors } = await openPhone(
    {
      documents: straightHome({
        hooks: [{ name: 'mobileDockyraPreHook', action: [terms('launch'), terms('read')] }],
        landingPageSettings: { hideTnC: true, preserveSplashScreen: true, hideJourneyNavigation: true },
        initialFlow: { flowName: 'redirect', flowInput: { variantId: 'unknown' } },
      }),
    },
    'iPhone',
  )
  const back = app.getByRole('button', { name: 'back', exact: true })
  const accept = app.getByRole('button', { name: 'Accept' })
  await accept.waitFor()
  // The splash page has to go although the document preserves it, or it would cover the terms.
  await page.getByTitle('Starting').waitFor({ state: 'detached' })
  // The terms at launch offer no way back, so the `back` pressed below can only be that of the
  // second set.
  expect(await back.count()).toBe(0)
  await accept.click()
  await back.click()
  await app.getByRole('heading', landingPage).waitFor()
  // The unknown variant is reported as the one error, and the landing page comes all the same.
  // `splice(0)` also empties the list, so the expected error doesn't stay in it.
  expect(errors.splice(0)).toEqual([expect.stringContaining('No Variant unknown')])
})
