import { BlacklistStatus, DeviceIdentifierType } from '#cloud'
import { apiRoot, type Device } from '#device'
import { CloudServiceName, DeviceQueryField as Fact, isRecord, DeviceCheckKind as Kind } from '#shared'
import {
  createFlowLogger,
  createServiceCalls,
  DataStoreDomain,
  readOr,
  setInDataStoreCache,
} from '../../toolkit/index.ts'
import type { ValidationToolkit } from './validation-flow.ts'
import type { ServiceFailure, ValidationReporter } from './validation-reporter.ts'

const log = createFlowLogger('validation:imei')

interface Surroundings {
  toolkit: ValidationToolkit
  device: Device
  reporter: ValidationReporter
  /** What the device is known by. */
  identifierType: DeviceIdentifierType
  /** Nobody waits for the checks, or is told of their failures. */
  isSilent: boolean
  /** Only what tells of theft and locks is worth a question when it fails. */
  ignoresErrors: boolean
  /** Settings of single checks, by their names. */
  testsParams: Record<string, unknown>
  externalEvent: ValidationToolkit['externalEvent']
  /** Ends the checks that run now. */
  currentSignal(): AbortSignal
}

export type DeviceCheck = (identifier: string) => Promise<unknown>

interface AskOptions {
  /** Tells the customer of a failure even where errors are ignored. */
  alwaysTells?: boolean
  /** In milliseconds. */
  timeLimit?: number
}

/** The operation that asks a carrier about a device, by the name of the carrier. */
const fedChecks = { kintavo: 'fedKintavoDeviceInfo' } as const

export interface Warranty {
  underWarranty: boolean
  warrantyEndDate: string | undefined
}

/**
 * The checks that a device can be put through, by name. All of one run share a loading view. What fails is told to the customer,
 * one after another, who may try it again; a check that stays failed fails.
 */
export async function createDeviceChecks(surroundings: Surroundings): Promise<{ [Name in Kind]?: DeviceCheck }> {
  const {
    toolkit,
    device,
    reporter,
    identifierType,
    isSilent,
    ignoresErrors,
    testsParams,
    externalEvent,
    currentSignal,
  } = surroundings
  const facts = await device.query([Fact.OS, Fact.Make])
  const { [Fact.OS]: system = '', [Fact.Make]: make = '' } = facts
  const os = system.toLowerCase()
  const isImei = identifierType === DeviceIdentifierType.IMEI
  const cloud = apiRoot.api.deviceManager.defaultDevice.api.qorCloud
  const call = createServiceCalls(toolkit)
  /** What nobody waits for goes on when the flow is over, and is written down all the same. */
  const ask = <Value>(request: () => Promise<Value>, { alwaysTells = false, ...options }: AskOptions = {}) =>
    isSilent
      ? request()
      : call(request, { ...options, isSilent: ignoresErrors && !alwaysTells, signal: currentSignal() })
  /** The carriers that the device is bound to, once they are known. */
  let carriers = ''

  /** Asks a service and writes down what it said, or why it said nothing. */
  async function askFor<Value>(
    request: () => Promise<Value>,
    write: (value: Value | undefined, error?: ServiceFailure) => void,
    options?: AskOptions,
  ): Promise<Value> {
    try {
      const value = await ask(request, options)
      write(value)
      return value
    } catch (error) {
      write(undefined, failureOf(error))
      throw error
    }
  }

  const tellFailure = (type: CloudServiceName, error: ServiceFailure | undefined, output: object) => {
    if (error) externalEvent('serviceError', { web_service: { type, error, output } })
  }

  async function getCarrierDeviceInfo(identifier: string): Promise<string | null> {
    const deviceIdentifiers = [os, make.toLowerCase()]
    const input = { [isImei ? 'imei' : 'serial']: identifier, deviceIdentifiers: [system, make] }
    const answer = await askFor(
      () => cloud.carrierCheckDeviceInfo(identifier, deviceIdentifiers, identifierType),
      (carrier, error) => reporter.deviceInfoServiceResponse(input, carrier, error),
    )
    carriers = answer ?? ''
    return answer
  }

  /** What one carrier says. Of an IMEI only the words count that are known here. */
  async function getFedStatus(identifier: string, carrier: string): Promise<string | undefined> {
    if (!Object.hasOwn(fedChecks, carrier)) {
      log.log(`Error: fed check not supported for carrier: ${carrier}`)
      return undefined
    }
    const operation = fedChecks[carrier as keyof typeof fedChecks]
    const status = await askFor(
      () => cloud[operation](identifier, identifierType),
      (said, error) => reporter.deviceInfoServiceResponse({ [isImei ? 'imei' : 'serial']: identifier }, said, error),
    )
    const isKnown = Object.values<unknown>(BlacklistStatus).includes(status)
    return status && (isKnown || !isImei) ? status : undefined
  }

  async function getWarrantyStatus(identifier: string): Promise<Warranty> {
    let warranty: Warranty = { underWarranty: false, warrantyEndDate: undefined }
    try {
      const answer = await ask(() => cloud.getWarrantyInfo(identifier, make, identifierType))
      warranty = {
        underWarranty: answer.underWarranty ?? false,
        warrantyEndDate: answer.warrantyEndDate || undefined,
      }
      reporter.warrantyServiceResponse(warranty)
    } catch (error) {
      reporter.warrantyServiceResponse(warranty, failureOf(error))
      if (!isImei) throw error
    }
    return warranty
  }

  const common: { [Name in Kind]?: DeviceCheck } = {
    async [Kind.FMiP](identifier) {
      if (os !== 'ios') return undefined
      const { [Fact.AppleFMIPEnabled]: own } = await device.query([Fact.AppleFMIPEnabled])
      if (typeof own === 'boolean') {
        reporter.fmipServiceResponse(own)
        return own
      }
      const isOn = await askFor(
        () => cloud.isFmipLock(identifier, identifierType),
        (value = false, error) => {
          reporter.fmipServiceResponse(value, error)
          tellFailure(CloudServiceName.FMiP, error, { fmipOn: value })
        },
        { alwaysTells: true },
      )
      if (isImei) setInDataStoreCache(device, DataStoreDomain.Fmip, 'FMIP', String(isOn)).catch(log.logError)
      return isOn
    },
    [Kind.Warranty]: getWarrantyStatus,
    async [Kind.FRP]() {
      return os === 'android' ? (await device.query([Fact.GoogleFRPEnabled]))[Fact.GoogleFRPEnabled] : undefined
    },
    async [Kind.FedCheck](identifier) {
      if (!carriers) await getCarrierDeviceInfo(identifier)
      const statuses: string[] = []
      for (const carrier of carriers.split('/').filter(Boolean)) {
        const status = await getFedStatus(identifier, carrier.trim().toLowerCase())
        if (status) statuses.push(status)
      }
      return [...new Set(statuses)]
    },
  }
  if (!isImei) return common

  return {
    ...common,
    [Kind.Blacklist]: imei =>
      askFor(
        () => cloud.isBlacklisted(imei),
        (isBlacklisted = false, error) => {
          reporter.blacklistServiceResponse(isBlacklisted, error)
          tellFailure(CloudServiceName.Blacklist, error, { isBlacklisted })
        },
        { alwaysTells: true },
      ),
    [Kind.GSXWarranty]: async imei => (await getWarrantyStatus(imei)).underWarranty,
    [Kind.CarrierLock]: getCarrierDeviceInfo,
    // A phone that can't tell has nothing against it.
    [Kind.SystemRooted]: () => readOr(undefined, () => device.api.qorFramework.vantrel.api.security.isSystemRooted()),
    async [Kind.ExtendedWarranty](imei) {
      const answer = await ask(() => cloud.getWarrantyInfo(imei, make))
      if (isRecord(answer)) return answer
      log.log(`ExtendedWarranty error for ${imei}`)
      throw new Error('The service told nothing of the warranty')
    },
    async [Kind.CarrierRestriction](imei) {
      const { checkCarrierRestriction } = await import('./carrier-restriction/check-carrier-restriction.ts')
      return checkCarrierRestriction(imei, testsParams[Kind.CarrierRestriction], {
        reporter,
        call: (request, timeLimit) => ask(request, { timeLimit }),
      })
    },
  }
}

/** Why a service did not answer, as records have it. */
export function failureOf(error: unknown): ServiceFailure {
  return { errorCode: 401, message: String(Object(error).message ?? error) }
}
