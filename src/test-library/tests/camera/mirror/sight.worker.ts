import { waitForVisionLibrary } from '../../../widgets/vision-library.ts'
import { type CrackParams, detectCracks } from './detect-cracks.ts'
import { detectMirrorFacing, type MirrorParams } from './detect-mirror-facing.ts'
import { getDeviceScreenMatrix, type ScreenParams } from './get-device-screen-matrix.ts'
import type { Frame, Vision } from './sight.ts'

const looks = {
  /** Whether the phone is before a mirror. */
  mirror: (cv: Vision, frame: Frame, params: MirrorParams) => detectMirrorFacing(cv, frame, params),
  screen: (cv: Vision, frame: Frame, params: ScreenParams) => getDeviceScreenMatrix(cv, frame, params),
  cracks: (cv: Vision, frame: Frame, params: CrackParams) => detectCracks(cv, frame, params),
  /** Nothing but that the library is there. */
  ready: () => true,
}

export type Looks = typeof looks

addEventListener('message', async ({ data }) => {
  try {
    const { cv } = await waitForVisionLibrary()
    const look = looks[data.look as keyof Looks] as (cv: Vision, frame: Frame, params: unknown) => unknown
    postMessage({ seen: look(cv, data.frame, data.params) })
  } catch (error) {
    postMessage({ error: String(error) })
  }
})
