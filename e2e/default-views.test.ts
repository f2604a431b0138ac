import { test } from 'vitest'
import theme from '../configuration/theme.json'
import { openPhone } from './phone.ts'

test('a theme without a flavour takes a new customer home by the default screens', async () => {
  const { qorViewsFlavor: _, ...plainTheme } = theme
  const { app, page } = await openPhone({ documents: { theme: plainTheme } })
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  for (const name of ['Next', 'Back', 'Next', 'Next']) await press(name)
  await app.getByRole('link', { name: 'Privacy notice' }).click()
  await page.getByRole('dialog', { name: 'The phone opens' }).getByRole('link', { name: '/privacy' }).waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  await press('Get started')
  await press('Continue')
  await page.getByRole('button', { name: 'Allow', exact: true }).click()

  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  await app.getByText('Aldermoor Seven').waitFor()
  await press('display more actions')
  await press('Contact us')
  await page.getByRole('link', { name: 'kintavo.example/contact' }).waitFor()
})
