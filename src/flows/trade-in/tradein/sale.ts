import type { Device } from '#device'
import { deepMerge, type EligibilityResult, JourneyExitCode, SessionType } from '#shared'
import { chooseCheck } from '../../eligibility/choose-check.ts'
import { type EligibilityOverrides, eligibilityDocument } from '../../eligibility/eligibility-document.ts'
import type { EligibilityStepResult } from '../../eligibility/step-result.ts'
import type { EligibilityStepConfig } from '../../eligibility/steps/step-document.ts'
import type { NoFramework } from '../../eligibility/steps/step-flow.ts'
import type { FlowInput, FlowResult, JourneyToolkit } from '../../journey.ts'
import {
  type BackStages,
  captionsOfModel,
  createFlowLogger,
  createPreloaderHelper,
  type ErrorPromptConfig,
  findVariantOrWarn,
  type GatheredDeviceDetails,
  gatherDeviceDetails,
  loadDomainConfiguration,
  loadErrorHandling,
  mergeDynamicStrings,
} from '../../toolkit/index.ts'
import type { FinalOfferAnswer, TradeinApiClient } from '../quotes/tradein-api-client.ts'
import { wayOnWords } from '../way-on.ts'
import { createTradeinSummaryService, type TradeinSummaryService } from './summary/summary-service.ts'
import { type TradeinDocument, type TradeinOverrides, tradeinDocument } from './tradein-document.ts'
import type { TradeinReporter } from './tradein-reporter.ts'
import {
  offerWords,
  TradeinPreloaderStage as Stage,
  type TradeinStatus,
  type TradeinSummaryAction,
  TradeinTextKey,
} from './tradein-words.ts'

export const log = createFlowLogger(tradeinDocument.name)

export interface TradeinFlowInput {
  variantId?: string | undefined
  noFramework?: NoFramework | undefined
}

type FinalOffer = NonNullable<FinalOfferAnswer['finalOffer']>

export interface TradeinResult extends FlowResult {
  exitCode: TradeinStatus
  action: TradeinSummaryAction
  context: { id: string; type: SessionType }
  data: {
    eligibility: EligibilityResult
    eligibilityResult: EligibilityStepResult[] | undefined
    finalOffer: FinalOffer | { pricesByRedemptionType: [] }
  }
}

/** A sale on its way. */
export interface Sale {
  toolkit: JourneyToolkit<FlowInput & TradeinFlowInput>
  stages: BackStages
  reporter: TradeinReporter
  preloader: ReturnType<typeof createPreloaderHelper>
  document: TradeinDocument
  errorStore: ErrorPromptConfig
  overrides: TradeinOverrides
  /** The check that the phone goes through, and the steps that it is judged by. */
  eligibilityVariant: string | undefined
  eligibilityOverrides: EligibilityOverrides
  steps: EligibilityStepConfig[]
  details: GatheredDeviceDetails
  /** The phone that is sold; none once it was taken away. */
  device: Device | undefined
  summary: TradeinSummaryService
  /** What the phone was found to be like, as long as it counts. */
  kept: EligibilityStepResult[]
  client?: TradeinApiClient | undefined
}

/** How a sale ends. */
export interface Ending {
  exitCode: TradeinStatus
  action: TradeinSummaryAction
  eligibility: EligibilityResult
  skipTimeline?: boolean | undefined
  results?: EligibilityStepResult[] | undefined
  finalOffer?: FinalOffer | null | undefined
  lastSessionId?: string | undefined
}

export async function prepareSale(
  toolkit: Sale['toolkit'],
  stages: BackStages,
  reporter: TradeinReporter,
): Promise<Sale> {
  const { action, input, strings } = toolkit
  const { decision, device, noFramework, variantId } = input
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const [document, eligibility, errorStore] = await action(
    Promise.all([
      loadDomainConfiguration(tradeinDocument),
      loadDomainConfiguration(eligibilityDocument),
      loadErrorHandling(),
    ]),
  )
  const overrides: TradeinOverrides = findVariantOrWarn(tradeinDocument, document, variantId)?.journeyOverrides ?? {}
  const restoreTexts = () => {
    strings({ english: { ...wayOnWords, ...offerWords } })
    // Why a phone is refused stands there.
    strings(eligibility.strings)
    strings(mergeDynamicStrings(document))
    if (overrides.stringOverrides) strings(overrides.stringOverrides)
  }
  restoreTexts()
  preloader.strings(document.preloaderStrings)
  preloader.show(Stage.DeviceInfo)
  const details = await action(gatherDeviceDetails(device, overrides.providerName, noFramework))
  preloader.show(Stage.Loading)
  const { model } = details.deviceInfo
  deepMerge(document.strings, captionsOfModel(document.strings, TradeinTextKey.SummarySuccessDescription, model))
  restoreTexts()

  const eligibilityVariant =
    (device.isVirtual() && overrides.virtualDevice?.eligibilityVariant) || overrides.eligibilityVariant
  const { overrides: eligibilityOverrides, steps } = chooseCheck(eligibility, eligibilityVariant)
  const sale: Sale = {
    toolkit,
    stages,
    reporter,
    preloader,
    document,
    errorStore,
    overrides,
    eligibilityVariant,
    eligibilityOverrides,
    steps,
    details,
    device,
    kept: [],
    summary: createTradeinSummaryService({
      toolkit,
      stages,
      document,
      errorStore,
      eligibilityDocument: eligibility,
      currentDevice: () => sale.device ?? device,
      phone: details.deviceInfo,
      reporter,
      decision,
      restoreTexts,
      restriction: overrides.restrictionValidation,
    }),
  }
  return sale
}

/** Each try is a session of its own in the phone's history. */
export function beginSession({ details, reporter, toolkit }: Sale): void {
  reporter.deviceInfo(details)
  reporter.journeyStart(SessionType.Tradein)
  reporter.logChannel(toolkit.input.channel)
}

export function renewSession(sale: Sale): void {
  sale.reporter.journeyEnd(JourneyExitCode.Done, SessionType.Tradein)
  sale.reporter.refreshContext()
  beginSession(sale)
}

export function concluded(
  reporter: TradeinReporter,
  { exitCode, action, eligibility, results, finalOffer }: Ending,
): TradeinResult {
  return {
    exitCode,
    action,
    context: { id: String(reporter.getContext() ?? ''), type: SessionType.Tradein },
    data: { eligibility, eligibilityResult: results, finalOffer: finalOffer ?? { pricesByRedemptionType: [] } },
  }
}
