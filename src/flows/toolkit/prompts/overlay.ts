export type Overlay = ReturnType<typeof createOverlay>

/**
 * Knows whether anything that was opened from a page lies over it. Back belongs to that until it is gone, however it ends.
 *
 *     const overlay = createOverlay()
 *     page.on('help', onPress(toolkit, () => overlay.run(() => runWithin(…))))
 *     on('back', () => overlay.isOpen || page.done(undefined), page.signal)
 */
export function createOverlay() {
  let open = 0
  return {
    get isOpen(): boolean {
      return open > 0
    },

    /** Runs what lies over the page. */
    async run<Result>(work: () => PromiseLike<Result>): Promise<Result> {
      open += 1
      try {
        return await work()
      } finally {
        // The page may hear the very press on Back that ended it only now.
        setTimeout(() => {
          open -= 1
        })
      }
    },
  }
}
