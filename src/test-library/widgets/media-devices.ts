declare global {
  interface Window {
    /** The host app's own way to the camera and the microphone, where it has one. */
    qorMediaDevices?: MediaDevices
  }
}

/** The way to the camera and the microphone: the page's own, or first the host app's. */
export function getMediaDevices(preferHost = false): MediaDevices {
  return (preferHost && window.qorMediaDevices) || navigator.mediaDevices
}
