import { debugLog, isRecord } from '#shared'
import type { DecisionOptions } from '../../eligibility/eligibility-decision.ts'
import type { EligibilityStepResult } from '../../eligibility/step-result.ts'
import type { RedirectOptions, RepairOverrides, WarrantyMapping } from './repair-return-document.ts'

const log = debugLog('qor:apps:flows/repairReturn')

type RedirectFacts = Pick<DecisionOptions, 'hasWarranty' | 'isManual'> & {
  make: string | undefined
  os: string
} & Pick<RepairOverrides, 'skipRedirectManualVariantOption' | 'useRedirectVariantForMake'>

/** The ways on that this phone and its customer are offered: a variant of the redirect journey, or none. */
export function pickRedirectVariant(
  options: RedirectOptions | undefined,
  facts: RedirectFacts,
  results: readonly EligibilityStepResult[],
  warrantyMapping?: WarrantyMapping,
): string | undefined {
  if (!options) return undefined
  const { make = '', os, hasWarranty, isManual } = facts
  if (options.useVariantByExtendedWarranty) {
    return warrantyMapping && variantByExtendedWarranty(warrantyMapping, make, results)
  }
  const byMake = options.useVariantByMake?.[make]?.[hasWarranty ? 'inWarranty' : 'outOfWarranty']
  if (byMake && facts.useRedirectVariantForMake) return byMake
  if (isManual && !facts.skipRedirectManualVariantOption) {
    return os === 'android' ? options.useVariantForManualAndroid : options.useVariantForManualIos
  }
  if (os === 'android') {
    return hasWarranty ? options.useVariantForAndroidInWarranty : options.useVariantForAndroidOutWarranty
  }
  if (os !== 'ios') return undefined
  return hasWarranty ? options.useVariantForIosInWarranty : options.useVariantForIosOutOfWarranty
}

/** By the plan that covers the phone, and by how the customer answered the question that this plan turns on. */
function variantByExtendedWarranty(
  mapping: WarrantyMapping,
  make: string,
  results: readonly EligibilityStepResult[],
): string | undefined {
  const { extendedWarranty } = results.find(({ id }) => id === 'imeiValidation')?.data?.results ?? {}
  const nothing = { carrierWarrantyStatus: null, extendedCoverage: null, extendedWarrantyType: null }
  const warranty: Record<string, unknown> | undefined =
    extendedWarranty === false ? nothing : asRecord(extendedWarranty)
  const plan =
    warranty &&
    (mapping[make] ?? mapping['*'])?.find(
      ({ extendedCoverage, carrierStatus, carrierCoverage }) =>
        extendedCoverage === warranty.extendedWarrantyType &&
        carrierStatus === warranty.carrierWarrantyStatus &&
        carrierCoverage === warranty.carrierWarrantyType,
    )
  const [questionId, variants] = Object.entries(plan?.cosmeticQuestions ?? {})[0] ?? []
  if (!questionId || !variants) {
    log('Failed to get redirect variant id by extended warranty, %O', extendedWarranty)
    return undefined
  }
  const { answers = [] } = results.find(({ id }) => id === questionId)?.data ?? {}
  return variants[(answers.length === 1 && answers[0]?.answerId) || '']
}

const asRecord = (value: unknown) => (isRecord(value) ? value : undefined)
