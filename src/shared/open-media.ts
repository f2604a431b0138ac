import { whenAborted } from './when-aborted.ts'

/** Opens the camera or the microphone until the signal aborts, also where it only opens after that. */
export async function openMedia(
  constraints: MediaStreamConstraints,
  signal: AbortSignal,
  devices = navigator.mediaDevices,
): Promise<MediaStream> {
  const stream = await devices.getUserMedia(constraints)
  whenAborted(signal, () => {
    for (const track of stream.getTracks()) track.stop()
  })
  return stream
}

/** Whether another app has taken the camera away that was shown there. A host app's own stream need not tell. */
export const isCameraGone = (video: HTMLVideoElement | null) =>
  (video?.srcObject as MediaStream | null | undefined)?.active === false
