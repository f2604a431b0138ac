import { expect, test } from 'vitest'
import { fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { repairPartsFlow } from './repair-parts-flow.ts'

const part = (id: string) => ({ id, name: id, description: `${id} part`, faultCode: id.toUpperCase() })
const repair = {
  currency: '£',
  parts: ['screen', 'battery', 'water', 'lid', 'unpriced'].map(part),
  prices: {
    screen: { type: 'declaredValue', value: 129, discountPrice: 99 },
    battery: { type: 'specialOffer', description: 'half price' },
    water: { type: 'notSupported', description: 'not for this phone', discountPrice: 5 },
    lid: { type: 'declaredValue', value: 9 },
  },
}
async function open(journeyOverrides: object, parts = repair.parts) {
  const device = testDevice({ OS: 'Android', Make: 'Aldermoor', Model: 'AM-720' })
  const flow = { variants: [{ id: 'any', journeyOverrides }], prompts: { noPartsFound: { title: 'Nothing' } } }
  fakePhone({ device, documents: { repair: { ...repair, parts }, 'flows/repairParts': flow, devices: {} } })
  return runFlow(repairPartsFlow, await journeyInput({ device }))
}

test('all parts that have a price are listed with it, as far as the list goes', async () => {
  const customer = await open({ skipManualEntry: true, partsListLimit: 3 })
  const page = await customer.sees('RepairParts')
  expect(page.input).toMatchObject({
    parts: [
      { name: 'screen', formattedPrice: '£129', discountPrice: 99 },
      { name: 'battery', formattedPrice: 'repair_cosmetic_special_offer_price', discountPrice: 0 },
      { name: 'water', discountPrice: 0 },
    ],
  })
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({})
})

test('a fault that is looked for is shown with its price', async () => {
  const customer = await open({})
  const form = await customer.sees('ManualEntry')
  form.event('entryAdded', { entryId: 'select', entryValue: 'BATTERY' })
  expect((await customer.sees('CosmeticQuestions')).input).toMatchObject({
    subtitle: 'repair_cosmetic_subtitle_not_available',
    body: { title: 'repair_cosmetic_special_offer_price', description: 'battery part' },
  })
  form.done({ allEntries: [] })
  expect(await customer.result).toEqual({})
})

test('where nothing is known of the phone, the customer reads so', async () => {
  const customer = await open({}, [])
  const notice = await customer.sees('Prompt')
  notice.done({ optionSelected: 'close' })
  expect(await customer.result).toEqual({})
})
