import { JourneyStatus, ViewStepName } from '#shared'
import {
  configurationDomainNames,
  DockyraStorageKey,
  getDeviceStore,
  readSimNetworkInfo,
  runPermissionsFlow,
  runWithin,
  unlessBack,
} from '../../toolkit/index.ts'
import { categoriesWith } from '../categories.ts'
import type { DiagnosticsTestDefinition } from '../diagnostics-document.ts'
import { type DiagnosticsSession, showBar } from '../session.ts'
import { selectedTests } from '../steps/select-tests.ts'
import { findAllowedTests } from './allowed-tests.ts'
import { leaveByBack } from './rerun.ts'

/** Makes ready what the chosen tests need of the phone, and decides what is run in which order. */
export async function prepareRun(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  if (session.skipsRun) return
  const { document, journeyStatus, preloader, reporter, toolkit } = session
  const { action, event, externalEvent } = toolkit
  const { overrideBarSteps = {} } = document.progress
  const step = ViewStepName.DiagnosticsTestsExecution
  session.hasRunTests = true
  externalEvent('feedBackButton', { show: false })
  event('progressBarCurrentStepId', { stepId: overrideBarSteps[step] ?? step })
  event('toggleAppBarBackButton', { show: true })
  if (!(await unlessBack(toolkit, session.phoneAtHand()))) {
    // Nothing has been tested anew.
    return session.statuses.length > 0 ? toolkit.back('summary') : goBack(session)
  }
  toolkit.on('back', () => goBack(session), signal)
  preloader.show()
  await action(ensureFramework(session))

  const ids = selectedTests(session)
  const testsPerCategory = categoriesWith(session.categories, ids).map(({ id, tests }) => [
    id,
    tests.map(({ id }) => id),
  ])
  reporter.logCategoryStart(ids, Object.fromEntries(testsPerCategory))
  const tests = ids.flatMap(id => session.allTests.find(test => test.id === id) ?? [])
  session.runList = inRunningOrder(tests, document.testsExecution.runInteractiveTestsLast).map(({ id }) => id)

  if (document.testsExecution.hideAppBar) showBar(session, false)
  const isGranted = await askForPermissions(session, tests, signal)
  journeyStatus(JourneyStatus.InProgress)
  session.forbidden = []
  if (!isGranted && document.options.referPermissionsResult) await leaveOutForbidden(session, tests)

  const { memory } = session
  const [device, network] = await action(
    Promise.all([
      getDeviceStore(session.device),
      readSimNetworkInfo(session.device),
      memory.acceptedPermissions === 0 &&
        memory.storage.updateStorage({ [DockyraStorageKey.AcceptedPermissions]: isGranted ? 1 : 0 }),
    ]),
  )
  reporter.logDeviceInfo(device, network)
}

/** The framework runs on the phone itself; another phone may have to get it first. */
async function ensureFramework({ device, input, isApple }: DiagnosticsSession): Promise<void> {
  const { noFramework = {} } = input
  if (!noFramework[isApple ? 'ios' : 'android']) await device.api.qorFramework.ensureFrameworkReady().promise()
}

function inRunningOrder(tests: DiagnosticsTestDefinition[], interactiveLast = false): DiagnosticsTestDefinition[] {
  const isInteractive = ({ interactionType }: DiagnosticsTestDefinition) => interactionType === 'interactive'
  return interactiveLast ? tests.toSorted((a, b) => Number(isInteractive(a)) - Number(isInteractive(b))) : tests
}

/** Answers whether everything is granted. */
async function askForPermissions(
  session: DiagnosticsSession,
  tests: readonly DiagnosticsTestDefinition[],
  signal: AbortSignal,
): Promise<boolean> {
  const { input, toolkit } = session
  const permissionsListForRequest = tests.flatMap(({ requiredPermissions = [] }) => requiredPermissions)
  const { device } = session
  const flowId = configurationDomainNames.diagnostics
  const asked = { device, permissionsListForRequest, logger: input.logger, flowId, forceAccept: false }
  const passage = { events: ['toggleDeviceInfoPanel'], notifications: [], signal } as const
  return (await runWithin(toolkit, runPermissionsFlow, asked, passage)) ?? false
}

/** To the selection, where there is one. */
function goBack(session: DiagnosticsSession): void {
  const { back, event } = session.toolkit
  event('areTestRunned', false)
  if (!session.autoRuns) back('categorySelection')
  else if (session.beginsWithPage) back('start')
  // Without a page before it, the same question would come again at once.
  else leaveByBack(session)
}

async function leaveOutForbidden(
  session: DiagnosticsSession,
  tests: readonly DiagnosticsTestDefinition[],
): Promise<void> {
  const allowed = await session.toolkit.action(findAllowedTests(session, tests))
  session.forbidden = tests.filter(test => !allowed.includes(test))
  session.runList = session.runList.filter(id => allowed.some(test => test.id === id))
  if (session.runList.length > 0) return
  session.skipsRun = true
  session.hasRunTests = false
}
