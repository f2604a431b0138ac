/*
 * Checks that camera, microphone and full screen work from within the app's frame. Code is run in
 * that frame with `evaluate`, while the page around it changes the permission and what the
 * microphone hears. The picture is judged by its colour, the sound by its loudness and the full
 * screen by the height of the frame, which has to return to what it was.
 */
import type { Frame } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

/** A picture of nothing but red. */
const red =
  "data:image/svg+xml,%3Csvg xmlns='http://www.w3.org/2000/svg' width='60' height='80'%3E%3Crect width='60' height='80' fill='red'/%3E%3C/svg%3E"

test('the phone has a camera, a microphone and a full screen, whatever this computer has', async () => {
  const { page } = await openPhone({
    cameraView: red,
    permissions: { 'android.permission.CAMERA': 'granted', 'android.permission.RECORD_AUDIO': 'refusedForGood' },
  })
  const app = page.frame('app') as Frame
  const colour = await app.evaluate(async () => {
    const video = document.createElement('video')
    video.srcObject = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'user' } })
    await video.play()
    const pen = new OffscreenCanvas(1, 1).getContext('2d') as OffscreenCanvasRenderingContext2D
    const read = () => {
      // One pixel from the middle of the picture is drawn onto a canvas of one by one.
      pen.drawImage(video, video.videoWidth / 2, video.videoHeight / 2, 1, 1, 0, 0, 1, 1)
      return [...pen.getImageData(0, 0, 1, 1).data]
    }
    // Index 1 is green, of which pure red has none. Frames are drawn until it falls to 60 or less,
    // since the first ones may not show the picture yet.
    while ((read()[1] ?? 0) > 60) await new Promise(resolve => video.requestVideoFrameCallback(resolve))
    return read()
  })
  expect(colour[0]).toBeGreaterThan(200)

  // Both outcomes become a string, for a live stream could not be handed out of the frame.
  const listen = () => app.evaluate(() => navigator.mediaDevices.getUserMedia({ audio: true }).then(String, String))
  expect(await listen()).toContain('NotAllowedError')
  await page.getByLabel('Record audio').selectOption('Allowed')
  expect(await listen()).toBe('[object MediaStream]')
  const loudnessAfter = (seconds: number) =>
    app.evaluate(async seconds => {
      const context = new AudioContext()
      const ear = context.createAnalyser()
      context.createMediaStreamSource(await navigator.mediaDevices.getUserMedia({ audio: true })).connect(ear)
      const levels = new Float32Array(ear.fftSize)
      // Time is read off the audio clock, which stands still while the context is not running.
      while (context.currentTime < seconds) await new Promise(resolve => setTimeout(resolve, 20))
      ear.getFloatTimeDomainData(levels)
      // Silence is a row of zeros, so its peak is exactly 0.
      return Math.max(...levels)
    }, seconds)
  // Whoever speaks to it takes a moment.
  expect(await loudnessAfter(3)).toBeGreaterThan(0.05)
  await page.getByText('Camera and microphone').click()
  await page.getByLabel('The microphone hears').selectOption('Nothing')
  expect(await loudnessAfter(0.3)).toBe(0)

  const height = () => app.evaluate(() => innerHeight)
  const before = await height()
  await app.evaluate(() => document.documentElement.requestFullscreen())
  await expect.poll(height).toBeGreaterThan(before)
  await page.getByRole('button', { name: 'Leave full screen' }).click()
  await expect.poll(height).toBe(before)
  expect(await app.evaluate(() => document.fullscreenElement)).toBe(null)
})
