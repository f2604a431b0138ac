import { DeviceIdentifierType } from '#cloud'
import { apiRoot, type DeviceFacts } from '#device'
import { namesOnePhone } from '#device/identity'
import { DeviceQueryField, debugLog, digitsOf, isRecord, type DeviceCheckKind as Kind, whenAborted } from '#shared'
import { readOr } from '../../toolkit/index.ts'
import { createDeviceChecks, type DeviceCheck, type Warranty } from './device-checks.ts'
import { checkTradeInRestriction } from './sale-restriction.ts'
import {
  askForValue,
  hasSkipped,
  reported,
  tellDone,
  type ValidationFlow,
  type ValidationToolkit,
} from './validation-flow.ts'
import { createValidationReporter } from './validation-reporter.ts'

/** What the checks have found out, by their names. */
export type CheckResults = { [Name in Kind]?: unknown }

export interface ImeiValidationResult {
  results: CheckResults
  imei: string
  result: string
  skipped: boolean
}

/** Finds out the phone's IMEI, from the phone or the customer, and puts it through the configured checks. */
export const imeiValidationFlow: ValidationFlow<ImeiValidationResult> = async toolkit => {
  const { identifier, results, skipped } = await validateIdentifier(toolkit, DeviceIdentifierType.IMEI)
  return { results, imei: identifier, result: identifier, skipped }
}

/** The same for phones that are known by their serial number. */
export const serialValidationFlow: ValidationFlow<{
  results: CheckResults
  serial: string
  skipped: boolean
}> = async toolkit => {
  const { identifier, ...outcome } = await validateIdentifier(toolkit, DeviceIdentifierType.SerialNumber)
  return { ...outcome, serial: identifier }
}

const plainWords = { validations_other_imei: 'This phone has another IMEI: ${imei}$' }

async function validateIdentifier(toolkit: ValidationToolkit, identifierType: DeviceIdentifierType) {
  const { action, event, input, signal, strings, tx } = toolkit
  const { device = apiRoot.api.deviceManager.defaultDevice, logger, localValue, queryDeviceValue } = input
  const isImei = identifierType === DeviceIdentifierType.IMEI
  const fact = isImei ? DeviceQueryField.IMEI : DeviceQueryField.SerialNumber
  const typed = isImei ? input.typedImei : undefined
  debugLog(`qor:apps:validation:${isImei ? 'imei' : 'serial'}`)('flow start')
  const reporter = createValidationReporter(logger, signal)
  strings({ english: plainWords })
  const asked = input.inputParser(strings)
  const tests = (isImei ? asked.imeiTests : asked.serialTests) ?? {}
  const isSilent = isImei && input.skipTestsResults === true
  const ignoresErrors = isImei && input.ignoreErrors === true

  let own: string | undefined
  if (queryDeviceValue) {
    const facts = await action(device.query([fact]).catch(() => undefined))
    // A phone that has left is known by what it told until then.
    const number = facts?.[fact] || device.identity[fact]
    asked.defaultValue = number || asked.defaultValue
    if (isImei && !device.isVirtual() && namesOnePhone(number)) own = number
  }
  asked.defaultValue = typed ?? asked.defaultValue
  let cycle = new AbortController()
  whenAborted(signal, () => cycle.abort())
  const preparing = createDeviceChecks({
    toolkit,
    device,
    reporter,
    identifierType,
    isSilent,
    ignoresErrors,
    testsParams: asked.imeiTestsParameters ?? {},
    externalEvent: asked.externalEvent,
    currentSignal: () => cycle.signal,
  })
  preparing.catch(() => {})
  reporter.validationStart(reported(asked))

  const told = (isImei && input.imei) || localValue
  // A step that wants the phone's own number shown wants the customer to see it, unless it says otherwise. What they typed they can mend.
  const isShown = typed !== undefined || (queryDeviceValue && !input.deviceValueHideStep)
  if (isShown) asked.defaultValue ||= told
  let known = isShown ? undefined : told || (input.deviceValueHideStep ? asked.defaultValue : undefined)
  for (;;) {
    const identifier = known || (await askForNumber())
    if (hasSkipped(asked, identifier)) return conclude(identifier, {}, true)
    const restriction = isImei ? await checkTradeInRestriction(toolkit, asked, reporter, identifier) : 'allowed'
    if (restriction === 'tooSoon' || !identifier) return conclude('', {})
    if (restriction === 'allowed') {
      // An answer that comes late must not be taken for one about the next number.
      const results: CheckResults = {}
      const checking = runChecks(await action(preparing), tests, identifier, results, ignoresErrors)
      if (isSilent) {
        checking.catch(() => {})
        return conclude(identifier, {})
      }
      const hasFailed = await action(
        checking.then(
          () => false,
          () => true,
        ),
      )
      if (!hasFailed || ignoresErrors) return conclude(identifier, results)
    }
    // Whoever gives up on one check is not asked about the others.
    cycle.abort()
    cycle = new AbortController()
    // Whoever has given up on a check can look at the number again, and leave.
    asked.defaultValue = identifier
    known = undefined
  }

  /** Asks until the number can be that of the phone. */
  async function askForNumber(): Promise<string> {
    for (;;) {
      const number = await askForValue(toolkit, asked, openLink)
      const isOther = number !== '' && (await action(isOfOther(number)))
      asked.errorLabel = isOther ? tx('validations_other_imei', { imei: own }) : undefined
      if (!isOther) return number
      asked.defaultValue = number
    }
  }

  /** Whether the phone says that this is the IMEI of another one. */
  async function isOfOther(imei: string): Promise<boolean> {
    if (!own || digitsOf(imei) === digitsOf(own)) return false
    const { IMEI2 } = DeviceQueryField
    const { [IMEI2]: second = '' }: DeviceFacts = await readOr({}, () => device.query([IMEI2]))
    return digitsOf(imei) !== digitsOf(second)
  }

  function openLink(id: string): void {
    const { id: step, reportingName, validationFunction: type } = asked
    asked.externalEvent('eligibilityStepAction', {
      stepAction: { id: step, reportingName, action: 'linkClicked', linkActionType: id || 'SETTINGS', type },
    })
  }

  async function conclude(identifier: string, results: CheckResults, skipped = false) {
    const isKnown = skipped || identifier !== ''
    // A lock counts where nothing else was found out. Whether the step is passed is for the questions about it.
    const isLocked = isImei && Object.keys(results).length === 1 && (results.fmip === true || results.frp === true)
    const passed = isSilent || (isKnown && !isLocked && isFreeOfFaults(results, isImei))
    if (isImei && identifier) logger.addFindings({ IMEI: identifier })
    if (identifier && device.isVirtual()) await correct(identifier)
    const write = async () => void reporter.validationEnd(passed, reported(asked, identifier))
    await (isImei || !identifier ? write() : logger.within({ Serial: identifier }, write, signal))
    tellDone(asked, identifier, isSilent || (isImei ? isKnown && results.blacklist !== true : passed))
    return { identifier, results, skipped }
  }

  /** A phone that was entered by hand has whichever number was typed last. */
  async function correct(identifier: string): Promise<void> {
    if ((await device.query([fact]))[fact] === identifier) return
    await device.api.virtual.setDeviceInfo({ [fact]: identifier })
    event('deviceArrived', { device })
  }
}

/** Runs the wanted checks side by side. Each that ends leaves what it found. One that fails ends the wait, unless errors don't matter. */
async function runChecks(
  checks: { [Name in Kind]?: DeviceCheck },
  tests: Record<string, boolean>,
  identifier: string,
  results: CheckResults,
  ignoresErrors: boolean,
): Promise<void> {
  const wanted = Object.keys(tests).filter(name => tests[name]) as Kind[]
  const running = wanted.map(async name => {
    const check = checks[name]
    if (!check) throw new Error(`${name} doesn't exists in test handlers for imei validation.`)
    const found = await check(identifier)
    if (found !== undefined) results[name] = found
  })
  await (ignoresErrors ? Promise.allSettled(running) : Promise.all(running))
}

/** Whether nothing that the checks found stands against the phone. What they could not tell does not. */
export function isFreeOfFaults(results: CheckResults, isImei = true): boolean {
  const { blacklist, warranty, systemRooted, carrierRestriction } = results
  if (isRecord(warranty) && !(warranty as unknown as Warranty).underWarranty) return false
  if (!isImei) return true
  return blacklist !== true && systemRooted !== true && !Object(carrierRestriction).restricted
}
