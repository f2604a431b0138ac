import { parse, validate } from 'graphql'
import { expect, test } from 'vitest'
import { findDocument } from '../../simulator/phone/documents.ts'
import { readyPhones } from '../../simulator/phone/ready-phones.ts'
import { cloudEndpoints } from '../../simulator/server/cloud.ts'
import { CloudOperation } from './cloud-operation.ts'

const modules = import.meta.glob<Record<string, object>>('./*/*-sdk.ts', { eager: true })
const operations = Object.values(modules)
  .flatMap(module => Object.values(module).flatMap(sdk => Object.values(sdk)))
  .filter(each => each instanceof CloudOperation)

test.each(operations)('the service understands $name', ({ document, service }) => {
  const store = findDocument(readyPhones['Healthy Android'](), service.store)
  if (!store)
    throw new Error(`The simulated phone has no store "${service.store}": simulator/documents says where they are`)
  const endpoint = String(store[service.endpoint ?? 'apiUrl']).replace('/cloud/', '')
  const schema = cloudEndpoints[endpoint]?.schema
  if (!schema)
    throw new Error(`The stand-in cloud has no endpoint "${endpoint}": a file in simulator/server/cloud brings it`)
  expect(validate(schema, parse(document)).map(({ message }) => message)).toEqual([])
})
