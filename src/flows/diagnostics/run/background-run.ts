import { sleep, whenAborted } from '#shared'
import { executionStrings } from '../screens/captions.ts'
import type { DiagnosticsSession } from '../session.ts'
import { findAllowedTests } from './allowed-tests.ts'
import { runDiagnosticsTests } from './run-tests.ts'

/**
 * Has a look at the phone while the journey starts, where the customer has tested it before. It asks for nothing: only what
 * needs neither the customer nor a new permission is tested.
 */
export async function runInBackground(session: DiagnosticsSession): Promise<void> {
  const { collector, document, tests, toolkit } = session
  const { event, externalEvent, signal, tx, view, views } = toolkit
  const { hideAppBarDuringTestsExecution } = document.options
  const { showBackgroundTestViewForAtLeastSec = 2 } = document.testsExecution
  externalEvent('finishSplash', {})
  const { backgroundExecutionIcon } = document.icons
  const strings = (total: number) => executionStrings(tx, { ran: 0, total }, session.measuredCaptions)
  const page = view(0, views.DiagnosticsTestsExecution, {
    strings: strings(tests.length),
    backgroundLayout: true,
    progressIndicationIcon: backgroundExecutionIcon?.icon ?? '',
    progressIndicationIconType: backgroundExecutionIcon?.iconType,
  })
  if (hideAppBarDuringTestsExecution) {
    event('toggleAppBar', { show: false })
    // Another page may soon take its place.
    whenAborted(page.signal, () => event('toggleAppBar', { show: true }))
  }

  const allowed = await findAllowedTests(session, tests)
  const ids = allowed.filter(({ interactionType }) => interactionType !== 'interactive').map(({ id }) => id)
  page.updateIfShown({ strings: strings(ids.length) })
  const [results] = await Promise.all([
    runDiagnosticsTests(session, ids),
    sleep(showBackgroundTestViewForAtLeastSec * 1000, signal),
  ])
  collector.addTestResults(results)
  if (page.isShown) page.remove()
}
