/** How long a redraw waits for further changes, in milliseconds. */
const frame = 16

/** Makes one redraw of many changes that come at once, and none once the signal has aborted. */
export function oncePerFrame(draw: () => void, signal: AbortSignal): () => void {
  let isPlanned = false
  return () => {
    if (isPlanned) return
    isPlanned = true
    setTimeout(() => {
      isPlanned = false
      if (!signal.aborted) draw()
    }, frame)
  }
}
