import type { Sent } from '#contracts'
import type { PreDiagnosticsView } from '#contracts/diagnostics'
import { leaveByBack } from '../run/rerun.ts'
import { type DiagnosticsSession, showBar } from '../session.ts'
import { DiagnosticsTextKey as Key } from '../text-keys.ts'

/** Asks whether to test everything at once, where the document wants that asked. */
export async function introduce(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  const { document, reporter, toolkit } = session
  if (!document.diagnosticsIntro?.showDiagnosticsIntro) return
  const { tx } = toolkit
  reporter.logDiagnosticsIntroStart()
  const chosen = await askFirst(session, signal, {
    title: tx(Key.DiagnosticsIntroTitle),
    shortDescription: tx(Key.DiagnosticsIntroDescription),
    icon: document.icons.content_starting_screen_icon,
    actions: [
      { id: 'testAll', caption: tx('diagnostics_intro_test_all') },
      { id: 'choose', caption: tx('diagnostics_intro_choose') },
    ],
  })
  if (!chosen) return leaveByBack(session)
  reporter.logDiagnosticsIntroEnd(chosen)
  session.autoRuns = chosen === 'testAll'
}

/** Says what is about to be tested. The customer may leave it at that. */
export async function announceTests(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  const { categories, preDiagnosticsVariant, reporter, toolkit } = session
  if (!preDiagnosticsVariant) return
  const { event, tx } = toolkit
  const { actions, icon, strings } = preDiagnosticsVariant
  const amount = categories.flatMap(({ tests }) => tests).length
  event('toggleDeviceInfoPanel', { show: false })
  const caption = (key = '') => tx(key, { amount })
  const chosen = await askFirst(session, signal, {
    title: caption(strings.title),
    title2: caption(strings.title2),
    subtitle: caption(strings.subtitle),
    shortDescription: caption(strings.description),
    testPlural: caption(amount > 1 ? strings.multipleTests : strings.singleTest),
    icon,
    actions: actions.map(({ id, caption: key, level }) => ({ id, caption: caption(key), level })),
  })
  if (chosen === 'continueAutoTest' || chosen === 'cancel') reporter.logPreDiagnosticsAction({ actionId: chosen })
  if (chosen === 'continueAutoTest') session.autoRuns = true
  if (chosen && chosen !== 'cancel') return
  event('areTestRunned', session.hasRunTests)
  leaveByBack(session, { continue: true, finish: false })
}

/** Shows a page before the tests. Answers nothing when the customer goes back. */
async function askFirst(
  session: DiagnosticsSession,
  signal: AbortSignal,
  input: Sent<PreDiagnosticsView['input']>,
): Promise<string | undefined> {
  const { action, event, on, view, views } = session.toolkit
  if (session.hidesBar) showBar(session, true)
  event('toggleAppBarBackButton', { show: true })
  const page = view(0, views.PreDiagnostics, input)
  on('back', page.remove, signal)
  const answer = await action(page)
  // Whoever has chosen to test gets their tests.
  if (answer) session.skipsRun = false
  return answer?.action
}
