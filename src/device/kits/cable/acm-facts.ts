import { debugLog, DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { AcmKit } from './acm-kit.ts'

const log = debugLog('qor:vantrel:device:acm ')

type ModemField = Field.Make | Field.Model | Field.IMEI | Field.BasebandVersion

const commands: [ModemField, string][] = [
  [Field.Make, 'AT+GMI'],
  [Field.Model, 'AT+GMM'],
  [Field.IMEI, 'AT+GSN'],
]

/** How the lines of the modem's description begin. */
const descriptions: [string, ModemField][] = [
  ['manufacturer', Field.Make],
  ['model', Field.Model],
  ['revision', Field.BasebandVersion],
  ['imei', Field.IMEI],
]

/** What a phone's modem tells. Modems differ, so each fact is asked for in several ways until one of them answers. */
export async function readModemFacts(kit: AcmKit, fields: Field[]): Promise<DeviceFacts> {
  const facts: DeviceFacts = {}
  const isOpen = (field: Field) => fields.includes(field) && !facts[field]
  const learn = (field: ModemField, answer: string) => {
    if (answer && !isRefusal(answer)) facts[field] = answer
  }

  if (isOpen(Field.SerialNumber)) {
    const serialNumber = await kit.getSerialNumber().promise()
    if (serialNumber) facts[Field.SerialNumber] = serialNumber
  }
  for (const flag of [true, false]) {
    const asked = commands.filter(([field]) => isOpen(field))
    if (asked.length === 0) break
    const answers = await kit.write([...asked.map(([, command]) => command), ''], flag).promise()
    for (const [position, [field]] of asked.entries()) {
      const answer = answers[position] ?? ''
      if (field !== Field.IMEI) learn(field, answer)
      else if (answer) learn(field, imeiIn(answer) || imeiInDescription(await kit.ask('AT+DEVCONINFO')))
    }
  }
  if (isOpen(Field.IMEI)) learn(Field.IMEI, imeiIn(await kit.ask('AT+CGSN')))
  if (isOpen(Field.Model)) learn(Field.Model, await kit.ask('AT+CGMM'))
  if ([...commands.map(([field]) => field), Field.BasebandVersion].some(isOpen)) {
    const lines = (await kit.ask('ATI')).split('\r\n').filter(Boolean)
    const [only = ''] = lines
    if (isOpen(Field.BasebandVersion) && lines.length === 1 && !only.includes(':')) learn(Field.BasebandVersion, only)
    else for (const [field, text] of lines.flatMap(described)) if (!facts[field]) learn(field, text)
  }
  return facts
}

const isRefusal = (answer: string) => /\+CME Error/i.test(answer)

/** The first number that stands alone, if it is as long as an IMEI. */
function imeiIn(answer: string): string {
  const [, digits = ''] = /(?:^|\s)(\d+)(?=\s|$)/.exec(answer) ?? []
  return digits.length >= 14 && digits.length <= 16 ? digits : ''
}

/** From a list such as "MN(SM-G991B);BASE(SM-N900);IMEI(356938035643809)". */
function imeiInDescription(answer: string): string {
  const part = answer
    .replace(/[\r\n]/g, '')
    .split(';')
    .find(each => each.includes('IMEI'))
  if (!part) log('(extractImeiFromDeviceInfo) failed to parse IMEI, error: ', answer)
  return part?.slice(part.indexOf('(') + 1, -1) ?? ''
}

function described(line: string): [ModemField, string][] {
  const [name = '', ...rest] = line.trim().split(' ')
  const [, field] = descriptions.find(([start]) => name.toLowerCase().startsWith(start)) ?? []
  return field === undefined ? [] : [[field, rest.join(' ').trim()]]
}
