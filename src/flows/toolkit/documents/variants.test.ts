import { unknown } from 'valibot'
import { expect, test } from 'vitest'
import { documentContract } from '#shared'
import { findVariant, getVariantStrict, mergeDynamicStrings } from './variants.ts'

const contract = documentContract('flows/wipe', unknown())
const document = { variants: [{ id: 'appHome', title: 'Home' }, { id: 'b' }] }

test('a variant is found whatever its letter case, unless the journey is strict', () => {
  expect(findVariant(document, 'APPHOME')).toMatchObject({ title: 'Home' })
  expect([findVariant(document, 'x'), findVariant(document, ''), findVariant(document)]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
  expect(getVariantStrict(contract, document, 'b')).toEqual({ id: 'b' })
  expect(() => getVariantStrict(contract, document, 'APPHOME')).toThrow(
    'No Variant APPHOME\n      available variants {appHome,b}',
  )
})

test('dynamic captions change and add to those of the document', () => {
  const strings = { english: { k: 'A', l: 'L' } }
  expect(mergeDynamicStrings({ strings, dynamicStrings: { english: { k: 'B' }, french: { k: 'C' } } })).toEqual({
    english: { k: 'B', l: 'L' },
    french: { k: 'C' },
  })
  expect(mergeDynamicStrings({ strings })).toBe(strings)
})
