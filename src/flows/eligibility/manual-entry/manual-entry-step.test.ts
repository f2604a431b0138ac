import { expect, test, vi } from 'vitest'
import { fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { eligibilityFlow } from '../eligibility-flow.ts'

async function fillIn(inputFields: object[], step: object = {}, otherSteps: object[] = []) {
  const manualEntry = { type: 'DeviceInformation', inputFields }
  const document = {
    steps: [{ id: 'form', type: 'manualEntry', manualEntry, ...step }, ...otherSteps],
    summary: { skipSummary: true },
  }
  const device = testDevice({ OS: 'Android' })
  fakePhone({ device, documents: { 'flows/eligibility': document, devices: {} } })
  const { logger, records } = testLogger()
  const customer = runFlow(eligibilityFlow, await journeyInput({ device, logger }))
  return { form: await customer.sees('ManualEntry'), customer, records }
}

const entry = (id: string, more: object = {}) => ({ id, type: 'text', strings: { label: id }, ...more })

test('what is entered stands in the form and in the records, passwords only in the result', async () => {
  const { form, customer, records } = await fillIn([entry('firstName'), entry('pin', { inputType: 'password' })])
  form.event('entryAdded', { entryId: 'firstName', entryValue: 'Ana' })
  await expect.poll(() => form.input.entryList[0]?.strings.value).toBe('Ana')
  const allEntries = [
    { entryId: 'firstName', entryValue: 'Ana' },
    { entryId: 'pin', entryValue: '2580' },
  ]
  form.done({ allEntries })
  expect(await customer.result).toMatchObject({ data: { results: [{ passed: true, data: { allEntries } }] } })
  expect(records.map(({ type }) => type)).toEqual(expect.arrayContaining(['manual_entry_end', 'manual_entry_inputs']))
  expect(JSON.stringify(records)).toContain('Ana')
  expect(JSON.stringify(records)).not.toContain('2580')
})

test.each([
  [{ checklistAllChecked: true }, 'checkbox', '1', true],
  [{ checklistAllChecked: true }, 'checkbox', '0', false],
  [{ questionIdsPass: ['a'] }, 'question', 'fail', false],
  [{ questionIdsPass: ['b'] }, 'question', 'fail', true],
])('%j decides by a %s with "%s"', async (passPredicate, type, entryValue, passed) => {
  const { form, customer } = await fillIn([entry('a', { type }), entry('b', { type })], { passPredicate })
  form.done({ allEntries: [{ entryId: 'a', entryValue }] })
  expect(await customer.result).toMatchObject({ data: { results: [{ passed }] } })
})

test('a check of the entries that nobody knows is passed, and named', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const { form, customer } = await fillIn([entry('a')], { dataValidations: [{ type: 'lottery' }] })
  form.done({ allEntries: [{ entryId: 'a', entryValue: '7' }] })
  expect(await customer.result).toMatchObject({ data: { results: [{ passed: true }] } })
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('"lottery"'))
})

test('of a date it is kept whether it is too long ago', async () => {
  const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString()
  const date = { inputType: 'date', numberOfValidDays: 7 }
  const { form, customer } = await fillIn([entry('old', date), entry('new', date)])
  form.done({
    allEntries: [
      { entryId: 'old', entryValue: daysAgo(7.2) },
      { entryId: 'new', entryValue: daysAgo(6) },
    ],
  })
  const entries = [{ entryValue: 'fail' }, { entryValue: 'pass' }]
  expect(await customer.result).toMatchObject({ data: { results: [{ data: { allEntries: entries } }] } })
})

test('whoever comes back to a form finds what they had typed', async () => {
  const question = { id: 'cracked', type: 'question', title: 'Is it cracked?', options: [{ id: 'no' }] }
  const { form, customer } = await fillIn([entry('street')], {}, [question])
  form.event('entryAdded', { entryId: 'street', entryValue: '12 Harbour Street' })
  form.done({ allEntries: [{ entryId: 'street', entryValue: '12 Harbour Street' }] })
  await customer.sees('CosmeticQuestions')
  customer.notify('back', {})
  const again = await customer.sees('ManualEntry')
  expect(again.input.entryList[0]?.strings.value).toBe('12 Harbour Street')
})
