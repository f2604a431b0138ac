import type { Sent } from '#contracts'
import type { DiagnosticsTestsExecutionView, TestInstruction } from '#contracts/diagnostics'
import type { ViewProxy } from '#engine'
import { getResultIcons } from '../../toolkit/index.ts'
import { categoriesWith, categoryInputs } from '../categories.ts'
import type { DiagnosticsTestDefinition } from '../diagnostics-document.ts'
import { executionStrings } from '../screens/captions.ts'
import type { DiagnosticsSession } from '../session.ts'
import { categoryState } from './category-state.ts'

/** Tests that have ended, of all in the run. */
export interface RunCount {
  ran: number
  total: number
}

export type ExecutionPage = ViewProxy<DiagnosticsTestsExecutionView>

const noInstruction: TestInstruction = { title: '', description: '', illustrationUrl: '' }

/** What the page says of the run as it stands. */
export function executionProgress(session: DiagnosticsSession, { ran, total }: RunCount) {
  const { document, standings, toolkit } = session
  const categories = categoriesWith(session.categories, session.runList)
  const inputs = categoryInputs(categories, toolkit.tx, ({ id }) => {
    const { data: _, ...standing } = standings.of(id) ?? {}
    return standing
  })
  return {
    categories: categories.map((category, position) => ({
      ...(inputs[position] as (typeof inputs)[number]),
      executeState: categoryState(session, category),
    })),
    strings: executionStrings(toolkit.tx, { ran, total }, session.measuredCaptions),
    indicationIcons: getResultIcons(document),
  }
}

/** An update takes the place of what it names, so that it names everything that goes together. */
export function openExecutionPage(session: DiagnosticsSession): { page: ExecutionPage } {
  const { document, toolkit } = session
  const { testsExecution, options } = document
  const input: Sent<DiagnosticsTestsExecutionView['input']> = {
    ...executionProgress(session, { ran: 0, total: session.runList.length }),
    instruction: noInstruction,
    interactiveTestGif: testsExecution.interactiveTestGif ?? '',
    interactiveTestLottie: testsExecution.interactiveTestLottie ?? '',
    interactiveTestIcon: testsExecution.interactiveTestIcon ?? '',
    showInteractiveTestsLast: testsExecution.runInteractiveTestsLast,
    progressIndicationIcons: testsExecution.progressIndicationIcons ?? [],
    infoTestsIds: options.infoTestsIds,
    gamificationSettings: testsExecution.gamificationSettings,
  }
  return { page: toolkit.view(0, toolkit.views.DiagnosticsTestsExecution, input) }
}

export function instructionOf(
  { instruction, instructionAlt }: DiagnosticsTestDefinition,
  isAlternative: boolean,
  { toolkit: { tx } }: DiagnosticsSession,
): Sent<TestInstruction> {
  const { title, description, illustrationUrl = '' } = (isAlternative ? instructionAlt : instruction) ?? {}
  return { title: title ? tx(title) : '', description: description ? tx(description) : '', illustrationUrl }
}
