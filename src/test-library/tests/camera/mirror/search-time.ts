export interface SearchTimeParams {
  /** In milliseconds: how long until the hint to move the phone, and how long it stays. */
  showMoveDeviceInstructionTimeout: number
  showMoveDeviceInstructionDuration: number
  /** How often that happens until the search pauses. */
  timeoutCyclesBeforePause: number
}

/** Says at each look whether to go on as before, with a hint, or not at all. */
export function searchTime(params: SearchTimeParams, now = Date.now) {
  const { showMoveDeviceInstructionTimeout: until, showMoveDeviceInstructionDuration: lasts } = params
  let since = now()
  let hints = 0
  let isHinting = false
  return {
    look(): 'search' | 'hint' | 'pause' {
      const elapsed = now() - since
      if (isHinting && elapsed > until + lasts) {
        since = now()
        isHinting = false
      } else if (!isHinting && elapsed >= until) {
        hints += 1
        if (hints >= params.timeoutCyclesBeforePause) return 'pause'
        isHinting = true
        // The look before may have taken long.
        since = now() - until
      }
      return isHinting ? 'hint' : 'search'
    },
    /** The phone was found while it was still to be moved. */
    restart(): void {
      since = now()
      isHinting = false
    },
  }
}
