import { test } from 'vitest'
import { straightHome } from './documents.ts'
import { openPhone } from './phone.ts'

test('the home screen tells whether the maker has newer software for the phone', async () => {
  const documents = straightHome()
  const worn = await openPhone({ documents }, 'Worn Android')
  await worn.app.getByText('Update available').filter({ visible: true }).waitFor()

  const healthy = await openPhone({ documents })
  await healthy.app.getByRole('button', { name: 'Aldermoor Seven' }).click()
  await healthy.app.getByText('Up to date').filter({ visible: true }).waitFor()
})
