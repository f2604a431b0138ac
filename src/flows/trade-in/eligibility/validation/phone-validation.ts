import type { Device } from '#device'
import { VantrelEmitter } from '#native'
import { CheckStatus } from '#shared'
import type { EligibilityStepConfig } from '../eligibility-document.ts'
import {
  batteryDetailsValidator,
  type CheckResult,
  genuinePartsValidator,
  type ValidatorGroup,
} from './phone-validators.ts'
import type { ValidationFlow } from './validation-flow.ts'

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
    const checks = await testValidators[group]?.(device).catch(() => undefined)
    const results = validations.map(({ id, type, validator = {} }) => {
      const result = { id, ...attempt(() => checks?.[type]?.(validator)) }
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

/** Judges what the phone tells of itself. Only what is wrong for certain stands against it. */
export const validationTest: ValidationFlow<{ passed: boolean; validations: ValidatorResult[] }> = async toolkit => {
  const { action, input, view, views } = toolkit
  const { device, validationGroup = 'batteryDetails', validations: wanted = [] } = input
  view(0, views.Preloader)
  const validations = await action(runTestValidators(validationGroup, wanted, device).promise())
  return { passed: validations.every(({ result }) => result !== CheckStatus.Fail), validations }
}
