import { expect, test } from 'vitest'
import './configuration-api.ts'
import './language-api.ts'
import { testPhone } from '../phone.testing.ts'

const store = { strings: { english: { a: 'A', b: 'B' }, french: { a: 'Fa' } }, language: 'french' }

test('captions come in the language asked for, else in the store’s own, else in English', async () => {
  const { language } = testPhone({}).api
  expect(await language.extractDictionary(store, 'spanish').promise()).toEqual({ a: 'Fa', b: 'B' })
  expect(await language.extractDictionary(store, 'english').promise()).toEqual({ a: 'A', b: 'B' })
  await expect(language.extractDictionary({}).promise()).rejects.toThrow('Non-standard configuration store')
})

test('a translator fills placeholders from values or a function', () => {
  const translate = testPhone({}).api.language.createTranslator({
    twice: '${count}$ of ${count}$ ${other}$',
    empty: '',
  })
  expect(translate('unknown')).toBe('unknown')
  expect(translate('empty')).toBe('empty')
  expect(translate('twice')).toBe('${count}$ of ${count}$ ${other}$')
  expect(translate('twice', { count: 3 })).toBe('3 of 3 ${other}$')
  expect(translate('twice', name => name.toUpperCase())).toBe('COUNT of COUNT OTHER')
})

test('a store’s captions are read from the phone; one that is not there fails with its name', async () => {
  const { language } = testPhone({ configuration: () => ({ store }) }).api
  expect((await language.getTranslator('flows/wipe').promise())('a')).toBe('Fa')
  const without = testPhone({ configuration: () => ({}) }).api
  await expect(without.language.getDictionary('flows/wipe').promise()).rejects.toMatchObject({
    message: 'Failed to get strings dictionary for flows/wipe',
    code: 71100,
  })
})
