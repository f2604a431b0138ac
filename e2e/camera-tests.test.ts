import { test } from 'vitest'
import { openPhone } from './phone.ts'

type Phone = Awaited<ReturnType<typeof openPhone>>

/** Runs a test of the library on a phone with every journey. */
async function runTest({ app, page }: Phone, name: string) {
  await app.getByRole('button', { name: 'Menu' }).waitFor()
  await page.getByText('Run a test').click()
  await page.getByLabel('Test', { exact: true }).fill(name)
  await page.getByRole('button', { name: 'Run', exact: true }).click()
  const tests = app.locator('#dtl-container')
  return {
    press: (button: string) => tests.getByRole('button', { name: button, exact: true }).click(),
    reads: (text: string) => tests.getByText(text).waitFor({ timeout: 200_000 }),
    heard: page.getByLabel('What the phone hears'),
  }
}

/** Another app does that. */
const takeCamera = ({ app }: Phone) =>
  app.locator('video').evaluate(video => {
    const { srcObject } = video as HTMLVideoElement
    for (const track of (srcObject as MediaStream).getTracks()) track.stop()
  })

test('a phone finds out in a mirror whether its screen is broken', async () => {
  const phone = await openPhone({ configuration: 'everyJourney', cameraView: 'mirror', brokenScreen: true })
  const names = 'MirrorScreenDamage (screen_damage_dark), MirrorScreenCracks (screen_cracks)'
  const { press, reads, heard } = await runTest(phone, names)
  await press('Start')
  await phone.page.getByRole('button', { name: 'Allow', exact: true }).click()
  await press('Use')
  await reads('Screen damage detected')
  await press('Next')

  await phone.page.getByText('Camera and microphone').click()
  await phone.page.getByLabel('Broken screen').uncheck()
  await press('Start')
  // What looks at the pictures is large.
  await reads('Is your screen sharp?')
  await takeCamera(phone)
  await press('Retry')
  await reads('Is your screen sharp?')
  await press('Use')
  await reads('No cracks were detected')
  await press('Next')
  for (const outcome of ['MirrorScreenDamage: Fail', 'MirrorScreenCracks: Pass'])
    await heard.getByText(outcome).waitFor()
})

test('a camera that may not be used can be allowed, and then recognises things', async () => {
  const phone = await openPhone({ configuration: 'everyJourney', cameraView: 'things' })
  const { press, reads, heard } = await runTest(phone, 'CameraObjectRecognitionV2 (camera_things)')
  const answer = (name: string) => phone.page.getByRole('button', { name, exact: true }).click()
  await press('Start')
  await answer("Don't allow")
  await press('Try again')
  await answer('Allow')
  await reads('Found one')
  await takeCamera(phone)
  for (const button of ['Next', 'Try again', 'Next', 'Finish']) await press(button)
  await reads('Test passed')
  await press('Next')
  await heard.getByText('CameraObjectRecognitionV2: Pass').waitFor()
})
