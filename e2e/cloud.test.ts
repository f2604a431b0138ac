import { test } from 'vitest'
import { straightHome } from './documents.ts'
import { openPhone } from './phone.ts'

test.each([
  { phone: 'Worn Android', model: 'Corvane Three', software: 'Update available' },
  { phone: 'Healthy Android', model: 'Aldermoor Seven', software: 'Up to date' },
] as const)('the home screen of a $phone says $software', async ({ phone, model, software }) => {
  const { app } = await openPhone({ documents: straightHome() }, phone)
  const panel = app.getByRole('button', { name: model })
  // It opens by itself only over what was known before the page was there.
  if ((await panel.getAttribute('aria-expanded')) === 'false') await panel.click()
  await app.getByText(software).filter({ visible: true }).waitFor()
})
