import type { ContextLogger, Device } from '#device'
import { GuideFinishReason } from '#native'
import { InstructionTextKey } from '#shared'
import type { FlowResult, JourneyToolkit } from '../../journey.ts'
import { askForPermissions, configurationDomainNames, createFlowLogger, memoryOf } from '../../toolkit/index.ts'
import { createDiagnosticsReporter } from '../diagnostics-reporter.ts'
import { buildGuideConfiguration, fetchGuidesStore } from './guide-configuration.ts'

export const guidanceLogger = createFlowLogger(configurationDomainNames.guidance)

interface GuidanceInput {
  device: Device
  logger: ContextLogger
  guideId?: string
  /** What the guide helps with. */
  suggestionId?: string | undefined
  suggestion?: { id: string } | undefined
}

/** How a guide ended, in its record. */
const exitStatus: Partial<Record<GuideFinishReason, string>> = {
  [GuideFinishReason.GuideCompleted]: 'done',
  [GuideFinishReason.MistakenlyClicked]: 'close',
  [GuideFinishReason.OtherAppInterrupt]: 'close',
  [GuideFinishReason.BackButton]: 'close',
  [GuideFinishReason.HomeOrRecentAppsPressed]: 'close',
  [GuideFinishReason.Timeout]: 'close',
  [GuideFinishReason.MenuExitButton]: 'quit',
}

/** Leads the customer through the phone's own screens. It is over once the phone has taken over. */
export async function guidanceFlow(toolkit: JourneyToolkit<GuidanceInput>): Promise<FlowResult> {
  const { action, input, on, strings, tx, view, views } = toolkit
  const { device, guideId = '', logger, suggestion, suggestionId = suggestion?.id } = input
  const { BackButton, MissingConfiguration, MissingPermission } = GuideFinishReason
  const store = await action(fetchGuidesStore(device))
  strings(store.strings)
  const guide = await action(buildGuideConfiguration(store, guideId, tx))
  if (!guide) return { exitCode: MissingConfiguration }

  // What the phone tells of the guide comes when this flow is long over.
  const reporter = createDiagnosticsReporter(logger)
  const logEnd = (result: { finishGuideReason?: `${GuideFinishReason}` }) =>
    reporter.logGuideMeEnd(result, exitStatus[result.finishGuideReason as GuideFinishReason] ?? 'cancel', guideId)
  const isGranted = await askForPermissions(toolkit, {
    device,
    logger,
    permissionsListForRequest: ['accessibilityService'],
    flowId: configurationDomainNames.guidance,
  })
  if (!isGranted) {
    logEnd({ performedSteps: [], finishGuideReason: MissingPermission } as object)
    return { exitCode: MissingPermission }
  }

  const memory = memoryOf(configurationDomainNames.guidance, { showInstructions: true })
  if (await memory.getEntry('showInstructions')) {
    const page = view(1, views.FlowInstructions, {
      instructionBody: store.icons.instructionBody,
      strings: {
        checkboxCaption: tx(InstructionTextKey.CheckBoxCaption),
        continueButtonCaption: tx(InstructionTextKey.ContinueButtonCaption),
        instructionTitle: tx(InstructionTextKey.InstructionTitle),
      },
    })
    const answer = await action(Promise.race([page, on('back').then(() => undefined)]))
    page.remove()
    if (!answer) {
      logEnd({ finishGuideReason: BackButton })
      return { exitCode: BackButton }
    }
    if (answer.dontShowAgain) await memory.updateStorage({ showInstructions: false })
  }

  reporter.logGuideMeStart(guideId, suggestionId, {})
  device.api.qorFramework.vantrel.api.guidance
    .invoke(guide)
    ?.guideEvent(logEnd)
    .done(logEnd)
    .error(guidanceLogger.logError)
  return {}
}
