import { isRecord } from '#shared'
import { failureOf } from '../device-checks.ts'
import type { ValidationReporter } from '../validation-reporter.ts'
import { CarrierRestrictionChecker, type CarrierRestrictionConfig } from './carrier-restriction-checker.ts'
import { isDesktopShell } from './hidden-page.ts'
import { CarrierRestrictionSymbol } from './restriction-marks.ts'

interface Surroundings {
  reporter: ValidationReporter
  /** Has the customer told of a failure, who may try again. */
  call(request: () => Promise<string[]>, timeLimit: number): Promise<string[]>
}

export interface CarrierRestriction {
  restricted: boolean
  /** What was found, as one text. */
  value: string
}

/** Whether carriers restrict the use of a phone. Only the desktop shell of a store can find out. */
export async function checkCarrierRestriction(
  imei: string,
  parameters: unknown,
  { reporter, call }: Surroundings,
): Promise<CarrierRestriction> {
  const configuration: CarrierRestrictionConfig = isRecord(parameters) ? parameters : {}
  const { isRestrictedMapping: meanings = {}, timeout = 40_000 } = configuration
  const device = { imei, brand: '' }
  try {
    const found = await call(async () => {
      if (!isDesktopShell()) throw new Error('CarrierRestriction test is limited to Electron environment')
      return new CarrierRestrictionChecker(configuration).validate(imei)
    }, timeout)
    const value = found.join(' ')
    const [, finding = ''] = found
    const restricted = Object.hasOwn(meanings, finding)
      ? meanings[finding] === true
      : !value.includes(CarrierRestrictionSymbol.NoRestrictionFound)
    reporter.carrierRestrictionServiceResponse(device, { restricted, value })
    return { restricted, value }
  } catch (error) {
    reporter.carrierRestrictionServiceResponse(device, {}, failureOf(error))
    throw error
  }
}
