import { type Device, isValidImei } from '#device'
import { namesOnePhone } from '#device/identity'
import { isRecord, readOr } from '#shared'
import { createFlowLogger } from '../reporters/flow-logger.ts'

const log = createFlowLogger('deviceInfo')

/** The domains of the phone's data store that keep what the app needs to know another time. */
export enum DataStoreDomain {
  Imei = 'IMEI_COLLECTION_DOMAIN',
  Msisdn = 'MSISDN_COLLECTION_DOMAIN',
  /** Under "FMIP": whether Find My iPhone is on, "true" or "false". */
  Fmip = 'FMIP_COLLECTION_DOMAIN',
  /** For what this app is the phone's app for text messages. */
  SmsRole = 'SMS_ROLE_DOMAIN',
}

/** Keeps a text on the phone; answers nothing where the phone has no data store. */
export async function setInDataStoreCache(device: Device, domain: string, key: string, value: string) {
  log.log(`#setInCache(${domain})`)
  const storage = await storageOf(device, domain)
  if (!storage) return undefined
  const answer = await storage.setByKey(key, value).promise()
  log.log(`${key}=${value} set in data-store, result=${answer}`)
  return answer
}

export async function getFromDataStoreCache(device: Device, domain: string, key: string): Promise<string | undefined> {
  log.log(`#getFromCache(${domain})`)
  const value = await readOr(undefined, async () => (await storageOf(device, domain))?.getByKey(key).promise())
  if (typeof value !== 'string') return undefined
  log.log(`${key}=${value} found in data store`)
  return value
}

async function storageOf(device: Device, domain: string) {
  const { qorFramework } = device.api
  if (!(await qorFramework.supports(qorFramework.features.Vantrel))) return undefined
  return qorFramework.vantrel.api.dataStore?.databaseStorage(domain)
}

/** Some phones tell fifteen zeros, whose check digit is right. */
const isImei = (text: string) => isValidImei(text) && namesOnePhone(text)

/** An IMEI that was typed in or collected before. */
export async function getCachedImei(device: Device): Promise<string | undefined> {
  const imei = await getFromDataStoreCache(device, DataStoreDomain.Imei, 'IMEI')
  return imei && isImei(imei) ? imei : undefined
}

export function setCachedImei(device: Device, imei: string) {
  return setInDataStoreCache(device, DataStoreDomain.Imei, 'IMEI', imei)
}

/** An IMEI with what was kept beside it, such as how long it counts. */
export interface ImeiRecord {
  value: string
  [fact: string]: unknown
}

export async function getCachedImeiRecord(device: Device): Promise<ImeiRecord | undefined> {
  const record = parsed(await getFromDataStoreCache(device, DataStoreDomain.Imei, 'IMEI_EXPIRY'))
  if (!isRecord(record) || typeof record.value !== 'string' || !isImei(record.value)) return undefined
  return { ...record, value: record.value }
}

export function setCachedImeiRecord(device: Device, record: ImeiRecord) {
  return setInDataStoreCache(device, DataStoreDomain.Imei, 'IMEI_EXPIRY', JSON.stringify(record))
}

export async function getCachedMsisdn(device: Device): Promise<unknown> {
  return parsed(await getFromDataStoreCache(device, DataStoreDomain.Msisdn, 'MSISDN'))
}

export function setCachedMsisdn(device: Device, msisdn: unknown) {
  return setInDataStoreCache(device, DataStoreDomain.Msisdn, 'MSISDN', JSON.stringify(msisdn))
}

function parsed(text: string | undefined): unknown {
  if (text === undefined) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
