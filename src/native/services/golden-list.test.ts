import { expect, it } from 'vitest'
import * as deviceCodes from './device-codes.ts'
import goldenList from './golden-list.txt?raw'
import type { AnyRequest } from './service-table.ts'
import { serviceTables } from './tables.ts'

// The simulated phone reads the same tables as the app, so that only this list tells what real phones understand. A
// request is written with its code, its arguments and the messages during its run: "+" from the service, "-" to it.

it('speaks to every service with the codes and names of the golden list', () => {
  const services = Object.values(serviceTables).map(({ serviceName, requests }) => {
    const lines = Object.entries<AnyRequest>(requests).map(describeRequest)
    return [serviceName, ...lines.sort((one, other) => Number.parseInt(one, 10) - Number.parseInt(other, 10))]
  })
  const codes = Object.entries(deviceCodes).map(([name, values]) => {
    const known = Object.entries(values).filter(([, code]) => typeof code === 'number')
    return [name, ...known.map(([value, code]) => `${code} ${value}`)]
  })
  const list = [...services, ...codes].map(block => block.join('\n  '))
  expect(`${list.join('\n')}\n`).toBe(goldenList)
})

function describeRequest([name, { code, takes, events, notifications }]: [string, AnyRequest]): string {
  const names = (list: readonly { name: string }[], sign = '') => list.map(({ name }) => sign + name).sort()
  return [code, name, ...names(takes), ...names(events, '+'), ...names(notifications, '-')].join(' ')
}
