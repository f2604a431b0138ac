import { boolean, object, optional, string } from 'valibot'
import { expect, test } from 'vitest'
import { documentContract, readDocument } from './document.ts'

const contract = documentContract(
  'flows/wipe',
  object({ title: string(), options: optional(object({ loud: optional(boolean(), true) }), {}) }),
)

test('a document keeps what its contract does not name, and gets its defaults', () => {
  expect(readDocument(contract, { title: 'Wipe', colour: 'red', options: { extra: 1 } })).toEqual({
    title: 'Wipe',
    colour: 'red',
    options: { loud: true, extra: 1 },
  })
  expect(readDocument(contract, { title: 'Wipe' }).options.loud).toBe(true)
})

test('a wrong document is named with the member that is to blame', () => {
  expect(() => readDocument(contract, { title: 'Wipe', options: { loud: 'yes' } })).toThrow(
    /"flows\/wipe".*options\.loud/,
  )
  expect(() => readDocument(contract, undefined)).toThrow(/"flows\/wipe".*it is missing/)
})
