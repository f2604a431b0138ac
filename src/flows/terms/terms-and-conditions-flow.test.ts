/*
 * Plays a customer who reads, accepts, declines or leaves the terms, on a fake phone with a
 * changed copy of the packaged document. `showTerms` starts the flow and hands back its
 * `remembers` object, so a test can check what was stored besides how the flow ended. Whenever the
 * flow opens a page again, the test has to take the new one from `sees`, as the earlier one has
 * been removed.
 */
import { expect, test, vi } from 'vitest'
import { ActionControlKind, ActionState, DockyraExitCode } from '#shared'
import { answer, fakePhone, packagedDocument, runFlow, testDevice, testLogger } from '../toolkit/stage.testing.ts'
import { type TermsFlowInput, termsAndConditionsFlow } from './terms-and-conditions-flow.ts'
import { termsDocument } from './terms-document.ts'

/** Shows the terms in this variant of the packaged document, on a phone that remembers the customer's decision. */
function showTerms(
  overrides: object | undefined,
  { accepted = 0, settings, ...input }: Partial<TermsFlowInput> & { accepted?: unknown; settings?: object } = {},
) {
  // Takes a value of any type, so that a test can store the text "1" in place of the number.
  const remembers: Record<string, unknown> = { accepted_terms: accepted }
  const packaged = packagedDocument(termsDocument.name)
  // Without overrides there is no variant at all, so the flow looks for `test` in vain and turns
  // to the caller's pages.
  const variants = overrides ? [{ id: 'test', journeyOverrides: overrides }] : []
  // The given settings replace single ones of the packaged document, and the others stay as they
  // are.
  const document = { ...packaged, settings: { ...(packaged.settings as object), ...settings }, variants }
  fakePhone({ remembers, documents: { [termsDocument.name]: document } })
  const execute = vi.fn((..._: unknown[]) => answer({}))
  const device = testDevice({}, { device: { control: { execute } } })
  const { logger, records } = testLogger()
  // Sets the language before the flow starts, because the tests compare English captions.
  const inEnglish: typeof termsAndConditionsFlow = toolkit => {
    toolkit.language('english')
    return termsAndConditionsFlow(toolkit)
  }
  // What a test passes comes last and so wins over the defaults, `variantId` included.
  const flow = runFlow(inEnglish, { device, logger, variantId: 'test', ...input })
  return { ...flow, remembers, records, execute }
}

test('the accepted terms are remembered and not shown again, unless someone wants them to be', async () => {
  const terms = showTerms({})
  const page = await terms.sees('TermsAndConditions')
  expect(page.input).toMatchObject({
    strings: { title: 'Terms of use', i_agree_points: { length: 3 } },
    actions: [
      { id: 'accept', type: ActionControlKind.Primary, state: ActionState.Enabled },
      { id: 'decline', type: ActionControlKind.Text },
    ],
    checklist: [],
  })
  page.event('linkSelected', { link: 'https://kintavo.example/terms' })
  // The link has not closed the page, so it can still be accepted.
  page.event('actionClicked', { id: 'accept' })
  expect(await terms.result).toEqual({ exitCode: DockyraExitCode.Success })
  expect(terms.remembers).toEqual({ accepted_terms: 1 })
  expect(terms.execute).toHaveBeenCalledWith('', 'browserLinking', { url: 'https://kintavo.example/terms' })
  // The start and the press are recorded; opening the link adds nothing.
  expect(terms.records.map(({ type }) => type)).toEqual(['terms_and_condition_start', 'user_action'])

  const again = showTerms({}, { accepted: 1 })
  expect(await again.result).toEqual({ exitCode: DockyraExitCode.Success })
  // Not even a start is recorded, since the flow ends before it reports anything.
  expect(again.records).toEqual([])
  // Three ways to see the terms again: the variant asks for it, the caller asks for it, or what is
  // stored is the text "1" and not the number.
  await showTerms({ verifyAccepted: false }, { accepted: 1 }).sees('TermsAndConditions')
  await showTerms({}, { accepted: 1, verifyAccepted: false }).sees('TermsAndConditions')
  await showTerms({}, { accepted: '1' }).sees('TermsAndConditions')
})

test('a customer who declines is asked whether they mean it', async () => {
  const terms = showTerms({ appBar: { onStart: false, onEnd: true } })
  const page = await terms.sees('TermsAndConditions')
  page.event('actionClicked', { id: 'decline' })
  await terms.sees('Prompt')
  terms.notify('back')
  // Back has closed the question only. The same page is still there and takes the next press.
  await expect.poll(terms.shows).toEqual(['TermsAndConditions'])

  page.event('actionClicked', { id: 'decline' })
  const second = await terms.sees('Prompt')
  second.done({ optionSelected: 'yes' })
  expect(await terms.result).toEqual({ exitCode: DockyraExitCode.TncDeclined, callsOff: true })
  // The 0 was there from the start, as declining stores nothing.
  expect(terms.remembers).toEqual({ accepted_terms: 0 })
  // The second event comes when the flow is over, whichever way it ended.
  expect(terms.events).toEqual([
    ['toggleAppBar', { show: false }],
    ['toggleAppBar', { show: true }],
  ])
})

test('terms that are only to be read have no buttons, and Back closes them', async () => {
  const terms = showTerms({ staticPage: true, view: { stickIAcceptSection: true } })
  const { input } = await terms.sees('TermsAndConditions')
  expect(input).toMatchObject({ actions: [], settings: { stickIAcceptSection: true } })
  terms.notify('back')
  // Nothing was asked of the customer, so leaving a page that is only to be read calls nothing
  // off.
  expect(await terms.result).toEqual({ exitCode: DockyraExitCode.Back, callsOff: false })
})

test('a second page can follow, and the points can be ticked off', async () => {
  // One description and two labels make two points, the second with an empty description.
  const useCheckboxes = { checkboxDescriptions: ['i_agree'], checkboxLabels: ['accept_caption', 'i_understand'] }
  const terms = showTerms({ showAdditional: true }, { settings: { useCheckboxes, showDeclineButton: false } })
  const first = await terms.sees('TermsAndConditions')
  expect(first.input.checklist).toEqual([
    { checkboxDescription: 'By using Quillor, you agree that:', checkboxLabel: 'Accept' },
    { checkboxDescription: '', checkboxLabel: 'I have read and understood the terms.' },
  ])
  first.event('actionClicked', { id: 'accept' })
  const second = await terms.sees('TermsAndConditions')
  // The second page has captions and points of its own, and no button to decline.
  expect(second.input).toMatchObject({
    strings: { i_agree_points: { length: 2 }, i_understand: 'I have read and understood this.' },
    actions: [{ id: 'accept' }],
  })
  // Back from the second page opens the first anew, and it has to be accepted once more.
  terms.notify('back')
  ;(await terms.sees('TermsAndConditions')).event('actionClicked', { id: 'accept' })
  const secondAgain = await terms.sees('TermsAndConditions')
  // Accepting the first page twice has stored nothing yet; only the end of the second does.
  expect(terms.remembers, 'not all is accepted yet').toEqual({ accepted_terms: 0 })
  secondAgain.event('actionClicked', { id: 'accept' })
  expect(await terms.result).toEqual({ exitCode: DockyraExitCode.Success })
  expect(terms.remembers).toEqual({ accepted_terms: 1 })
})

// With no variant, the caller's second page is enough to make one follow; `showAdditional` is not
// needed.
test('without a variant the pages are those that the caller brings, else the usual ones', async () => {
  const page = (title: string) => ({ strings: { title }, actions: [] })
  const terms = showTerms(undefined, { viewInput: page('Ours'), additionalViewInput: page('More') })
  const first = await terms.sees('TermsAndConditions')
  expect(first.input.strings.title).toBe('Ours')
  first.event('actionClicked', { id: 'accept' })
  const second = await terms.sees('TermsAndConditions')
  expect(second.input.strings.title).toBe('More')

  // With neither a variant nor pages from the caller, the document's own captions are shown.
  const { input } = await showTerms(undefined).sees('TermsAndConditions')
  expect(input.strings.title).toBe('Terms of use')
})
