import { expect, test } from 'vitest'
import { type DocumentContract, isRecord, readDocument } from '#shared'
import { findDocument } from './documents.ts'
import { readyPhones } from './ready-phones.ts'

const modules = import.meta.glob<object>('../../src/flows/**/*-document.ts', { eager: true })
const contracts = Object.values(modules)
  .flatMap(module => Object.values(module))
  .filter((each): each is DocumentContract<unknown> => isRecord(each) && 'schema' in each)
const added = Object.keys(import.meta.glob('../documents/*/**/*.json')).map(path =>
  path.replace(/^..\/documents\/[^/]+\/|\.json$/g, ''),
)

test.each([...new Set(added)])('with every journey, "%s" is as its contract wants it', name => {
  const document = findDocument({ ...readyPhones['Healthy Android'](), configuration: 'everyJourney' }, name) ?? {}
  const contract = contracts.find(each => each.name === name)
  if (contract) readDocument(contract, document)
  else if (!JSON.stringify(document).includes('/cloud/'))
    throw new Error(`No …-document.ts has the contract of "${name}"`)
})

test('families add to the packaged documents, and only for a phone with every journey', () => {
  const journeysOf = (configuration: 'packaged' | 'everyJourney') => {
    const home = findDocument({ ...readyPhones.iPhone(), configuration }, 'applications_user_mobile_dockyra')
    return (home as { journeys: { id: string }[] }).journeys.map(({ id }) => id)
  }
  expect(journeysOf('packaged')).not.toContain('terms')
  expect(journeysOf('everyJourney')).toEqual(expect.arrayContaining([...journeysOf('packaged'), 'terms']))
})
