import { openPhone } from './phone.ts'

/**
 * Starts a journey on a phone with every journey, from the home screen's menu as a customer does. The other parameters
 * are those of `openPhone`.
 *
 *     const { app } = await openJourney('Device history', { batteryLevel: 10 }, 'Worn Android')
 */
export async function openJourney(caption: string, ...[differences, ...others]: Parameters<typeof openPhone>) {
  const phone = await openPhone({ configuration: 'everyJourney', ...differences }, ...others)
  // Its name depends on the look.
  await phone.app.getByRole('button', { name: /^(Menu|display more actions)$/ }).click()
  await phone.app.getByRole('button', { name: caption, exact: true }).click()
  return phone
}
