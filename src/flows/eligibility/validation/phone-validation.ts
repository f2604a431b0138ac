import type { Device } from '#device'
import { VantrelEmitter } from '#native'
import { CheckStatus, ValidationType } from '#shared'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import {
  batteryDetailsValidator,
  type CheckResult,
  genuinePartsValidator,
  type ValidatorGroup,
} from './phone-validators.ts'
import type { ValidationFlow } from './validation-flow.ts'
import { createValidationReporter } from './validation-reporter.ts'

/** What can be checked of a phone without asking anyone, by groups. */
export const testValidators: Record<string, ValidatorGroup> = {
  batteryDetails: batteryDetailsValidator,
  genuineParts: genuinePartsValidator,
}

type Validation = NonNullable<EligibilityStepConfig['validations']>[number]
export type ValidatorResult = CheckResult & { id: string }

/** Runs checks of one group, and tells of each as it ends. One that can't be carried out is unknown. */
export function runTestValidators(
  group: string,
  validations: Validation[],
  device: Device,
): VantrelEmitter<ValidatorResult[], { validationDone: ValidatorResult }> {
  const emitter = new VantrelEmitter<ValidatorResult[], { validationDone: ValidatorResult }>([
    { name: 'validationDone', role: 'event' },
  ])
  void run()
  return emitter

  async function run() {
    const checks = Object.hasOwn(testValidators, group)
      ? await testValidators[group]?.(device).catch(() => undefined)
      : {}
    const results = validations.map(({ id, type, validator = {} }) => {
      // What nobody knows how to check can't have passed.
      const isUnheardOf = checks !== undefined && !Object.hasOwn(checks, type)
      const result = {
        id,
        ...(isUnheardOf ? { result: CheckStatus.Fail } : attempt(() => checks?.[type]?.(validator))),
      }
      emitter.callValidationDone(result)
      return result
    })
    emitter.callDone(results)
  }
}

function attempt(check: () => CheckResult | undefined): CheckResult {
  try {
    return check() ?? { result: CheckStatus.Unknown }
  } catch {
    return { result: CheckStatus.Unknown }
  }
}

/**
 * Judges what the phone tells of itself. Only what is wrong for certain stands against it. The phone's history gets each check, and
 * then the verdict.
 */
export const validationTest: ValidationFlow<{ passed: boolean; validations: ValidatorResult[] }> = async toolkit => {
  const { action, input, signal, view, views } = toolkit
  const { id, device, logger, reportingName, validationGroup = 'batteryDetails', validations: wanted = [] } = input
  const reporter = createValidationReporter(logger, signal)
  const type = ValidationType.Test
  reporter.validationStart({ id, reportingName, type })
  view(0, views.Preloader)
  const run = runTestValidators(validationGroup, wanted, device)
  run.validationDone(({ id: check, result, value }) => {
    // By this value the history knows what could not be measured.
    const told = result === CheckStatus.Unknown ? '-1' : String(value ?? '')
    reporter.validationEnd(result === CheckStatus.Pass, { id: check, type, value: told })
  })
  const validations = await action(run.promise())
  const passed = validations.every(({ result }) => result !== CheckStatus.Fail)
  reporter.validationEnd(passed, { id, reportingName, type })
  return { passed, validations }
}
