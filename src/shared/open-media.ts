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
