/*
 * Takes the customer through one or two pages of terms and answers with an exit code. Someone
 * whose acceptance is stored passes straight through, unless the variant or the caller wants the
 * terms shown. `readTerms` and `readMore` each open a page, wait for a button or Back, and remove
 * the page again; the loop between them decides which comes next. Acceptance is stored only after
 * the last page.
 */
import { apiRoot, type ContextLogger, type Device } from '#device'
import type { FlowProcedure } from '#engine'
import { ButtonId, DockyraExitCode, PromptAnswer, whenAborted } from '#shared'
import type { JourneyNotifications, ShellEvents } from '../journey.ts'
import {
  createFlowLogger,
  createOverlay,
  DockyraStorageKey,
  defineReporter,
  homeStorage,
  loadDomainConfiguration,
  openAddress,
  readOr,
  record,
  showPrompt,
  unlessBack,
} from '../toolkit/index.ts'
import { termsDocument } from './terms-document.ts'
import { createTermsViewInputs, type TermsViewInput } from './terms-view-inputs.ts'

const log = createFlowLogger('termsAndConditions')

const createTermsReporter = defineReporter(undefined, {
  termsAndConditionStart: record('terms_and_condition_start', (variantId?: string) => ({ variantId })),
  userAction: record('user_action', (id: string) => ({ view: 'termsAndConditions', id, type: 'button', info: {} })),
})

export interface TermsFlowInput {
  logger: ContextLogger
  device?: Device | undefined
  variantId?: string | undefined
  /** The pages for when no variant of that id is configured. */
  viewInput?: TermsViewInput | undefined
  additionalViewInput?: TermsViewInput | undefined
  /** False shows the terms even to a customer who accepted them. */
  verifyAccepted?: boolean | undefined
  /** Back does not lead past terms that ask to be accepted. */
  mustAnswer?: boolean | undefined
}

/** The bars of the home screen that a variant can show or hide, and the events that do it. */
const bars = {
  appBar: 'toggleAppBar',
  backButton: 'toggleAppBarBackButton',
  bottomBar: 'toggleBottomNavigationBar',
} as const

/** Shows the terms, and remembers that the customer accepted them. */
export const termsAndConditionsFlow: FlowProcedure<
  TermsFlowInput,
  { exitCode: DockyraExitCode; callsOff?: boolean | undefined },
  ShellEvents,
  JourneyNotifications
> = async toolkit => {
  const { input, event, on, signal, strings, tx, view, views } = toolkit
  const { variantId, viewInput, additionalViewInput, device = apiRoot.api.deviceManager.defaultDevice } = input
  const storage = homeStorage()
  // Back while the document loads ends the flow before anything is shown or recorded.
  const loaded = await unlessBack(toolkit, loadDomainConfiguration(termsDocument))
  if (!loaded) return { exitCode: DockyraExitCode.Back, callsOff: true }
  // The functions declared below don't see that `loaded` was checked, so they use this constant,
  // whose type has no undefined.
  const document = loaded
  strings(document.strings)
  const variant = document.variants.find(({ id }) => id === variantId)
  if (!variant) log.log(`Variant not found: ${variantId ?? 'Unknown'}`)
  const overrides = variant?.journeyOverrides ?? {}
  // The caller's wish goes before the variant's. Where neither says anything, a stored acceptance
  // counts.
  const { verifyAccepted = overrides.verifyAccepted ?? true } = input
  // Only the number 1 counts; a stored "1" shows the terms again.
  const isAccepted = (await readOr(0, () => storage.getEntry(DockyraStorageKey.AcceptedTerms))) === 1
  if (isAccepted && verifyAccepted) return { exitCode: DockyraExitCode.Success }

  const reporter = createTermsReporter(input.logger)
  reporter.termsAndConditionStart(variantId)
  // A page without buttons can be left by Back alone, so `mustAnswer` does not hold for it.
  const canLeave = overrides.staticPage || !input.mustAnswer
  if (!canLeave) event('toggleAppBarBackButton', { show: false })
  // Comes after the event above, so a variant that sets `backButton` for the start has the last
  // word.
  setBars('onStart')
  // Tied to the flow's signal, so that no way out has to set the bars itself.
  whenAborted(signal, () => setBars('onEnd'))
  const pages = createTermsViewInputs({ document, overrides, tx })
  // A variant decides alone whether a second page follows; the caller's page counts only without
  // one. `readMore` chooses its page by the same rule.
  const hasMore = variant ? overrides.showAdditional : additionalViewInput
  let answer = await readTerms()
  // Accept, Back, accept, accept shows first, second, first and second page, then ends. Declining
  // on a later reading of the first page ends the loop too, because `answer` is checked before
  // `readMore` runs.
  while (answer === ButtonId.Accept && hasMore && (await readMore()) === 'back') answer = await readTerms()
  if (answer === 'back') return { exitCode: DockyraExitCode.Back, callsOff: !overrides.staticPage }
  if (answer !== ButtonId.Accept) return { exitCode: DockyraExitCode.TncDeclined, callsOff: true }
  // The result does not wait for the storage, and a failure there is only logged.
  storage.updateStorage({ [DockyraStorageKey.AcceptedTerms]: 1 }).catch(log.logError)
  return { exitCode: DockyraExitCode.Success }

  /** Answers how the customer left the terms: with one of their buttons, or with Back. */
  async function readTerms(): Promise<string | undefined> {
    const page = openPage(!variant && viewInput ? viewInput : pages.tAndCInput())
    const question = createOverlay()
    page.on('actionClicked', async ({ id }) => {
      if (id === ButtonId.Accept) {
        reporter.userAction('acceptTermsAndConditions')
        page.done({ result: id })
      } else if (id === ButtonId.Decline) {
        // Back answers the question while it is open. Any answer but yes, Back included, leaves
        // the page as it was.
        const options = { pending: on('back') }
        const isSure = await question.run(() => showPrompt(document, 'declined', toolkit, options))
        if (isSure === PromptAnswer.Yes) page.done({ result: id })
      }
    })
    const left = new Promise<{ result: 'back' }>(resolve => {
      // Ignores Back while the question is open, since it belongs to that, and where the terms
      // must be answered. The page's signal ends the listener, so a page opened later does not
      // share it.
      on('back', () => question.isOpen || !canLeave || resolve({ result: 'back' }), page.signal)
    })
    const answer = await Promise.race([page, left])
    // Needed after Back above all, which settles the race without finishing the page.
    page.remove()
    return answer?.result
  }

  /** The second page, from which Back leads to the first. */
  async function readMore(): Promise<unknown> {
    const page = openPage(!variant && additionalViewInput ? additionalViewInput : pages.additionalTAndCInput())
    // The id of the action is not looked at: a press on the second page means it is accepted.
    const answer = await Promise.race([page.on('actionClicked'), on('back').then(() => 'back' as const)])
    if (answer !== 'back') reporter.userAction('acceptAdditionalTermsAndConditions')
    page.remove()
    return answer
  }

  function openPage(page: TermsViewInput) {
    const shown = view(0, views.TermsAndConditions, page)
    shown.on('linkSelected', ({ link }) => openAddress(device, link))
    return shown
  }

  function setBars(moment: 'onStart' | 'onEnd'): void {
    for (const bar of Object.keys(bars) as (keyof typeof bars)[]) {
      // A bar that the variant leaves out gets no event, whereas false does send one, to hide it.
      const show = overrides[bar]?.[moment]
      if (show !== undefined) event(bars[bar], { show })
    }
  }
}
