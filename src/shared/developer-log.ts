import createDebug from 'debug'
import type { DebugLog } from './debug-log.ts'
import { isRecord } from './is-record.ts'

/** Switches these namespaces on, and answers how the log of one is opened. */
export function switchOn(namespaces: string): typeof openLog {
  createDebug.enable(namespaces)
  return openLog
}

/** Only the ends of a phone's IMEI and serial number reach the log. */
function openLog(namespace: string, write?: (...line: unknown[]) => void): DebugLog {
  const log = createDebug(namespace)
  if (write) log.log = write
  return (...line) => {
    if (log.enabled) log(...(line.map(value => shortened(value)) as [unknown]))
  }
}

const identifier = /imei|serial|unique_?id|^eid$/i
const identifierInJson = /("[^"]*(?:imei|serial|unique_?id)[^"]*":")[^"]*?([^"]{0,4}")/gi
const imei = /\b\d{10,11}(\d{4})\b/g

function shortened(value: unknown, name = ''): unknown {
  if (typeof value === 'string' || typeof value === 'number') {
    const text = String(value)
    if (identifier.test(name)) return `…${text.slice(-4)}`
    const short = text.replace(identifierInJson, '$1…$2').replace(imei, '…$1')
    return short === text ? value : short
  }
  if (Array.isArray(value)) return value.map(each => shortened(each, name))
  if (!isPlain(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, shortened(member, key)]))
}

/** Data, not one of the app's own objects, which may hold themselves. */
function isPlain(value: unknown): value is Record<string, unknown> {
  return isRecord(value) && [Object.prototype, null].includes(Object.getPrototypeOf(value))
}
