import type { createHidePromptEmitter } from '#device'
import { debugLog, FlowExitCode } from '#shared'

const log = debugLog('qor:apps:transfer:connection')

/** In milliseconds. */
const tick = 5000

/** Asks the customer whether to wait for the other phone. Done with whether to, or hidden when that has spoken. */
export type ConnectionStatusHandler = () => ReturnType<typeof createHidePromptEmitter>

let counter = 0
let running = false
let followsItemsAlone = false
let ticks: ReturnType<typeof setInterval> | undefined
let statusCheck: ReturnType<typeof setInterval> | undefined
let prompt: ReturnType<ConnectionStatusHandler> | undefined
/** The customer is asked although the other phone speaks. */
let isOverdue = false

/**
 * Notices when the other phone has fallen silent. There is one for the whole app, since it works with one other phone: a new
 * status check takes the place of the last.
 */
export const ConnectionPingCounter = {
  startPingCounter(): void {
    this.stoptPingCounter()
    running = true
    ticks = setInterval(() => {
      counter += 1
    }, tick)
  },

  stoptPingCounter(): void {
    clearInterval(ticks)
    this.clearConnectionStatusInterval()
    this.resetPingCounter('stoptPingCounter')
    running = false
    followsItemsAlone = false
  },

  /** The relay may go on while the link is gone. Once items are due, what comes over the relay says nothing of them. */
  followItemsAlone(): void {
    followsItemsAlone = true
    this.resetPingCounter('followItemsAlone')
  },

  /** The other phone has spoken, over the link or the relay. */
  resetPingCounter(reason: string, { isRelayed = false } = {}): void {
    if (followsItemsAlone && isRelayed) return
    log('heard: %s', reason)
    counter = 0
    if (!isOverdue) hidePrompt()
  },

  /**
   * Fails once the other phone was silent for that long, or has only spoken for as long as `patience` says, and the customer does not
   * want to wait. Nothing else settles it.
   */
  getConnectionStatus(
    milliseconds: number,
    showPrompt: ConnectionStatusHandler,
    patience = Number.POSITIVE_INFINITY,
  ): Promise<never> {
    this.clearConnectionStatusInterval()
    const status = new Promise<never>((_, reject) => {
      let waited = 0
      const check = async () => {
        waited += tick
        if (!running || prompt) return
        isOverdue = waited >= patience
        if (!isOverdue && counter < milliseconds / tick) return
        log('silent for %d ticks', counter)
        const shown = showPrompt()
        prompt = shown
        const isWaiting = await shown.promise()
        if (prompt === shown) prompt = undefined
        if (isOverdue) waited = 0
        isOverdue = false
        if (isWaiting) return this.resetPingCounter('prompt')
        this.stoptPingCounter()
        reject(new Error(FlowExitCode.ConnectionTimeOut))
      }
      statusCheck = setInterval(() => void check(), tick)
    })
    status.catch(() => {})
    return status
  },

  /** Nobody waits for the other phone any longer, so that nothing is left to ask. */
  clearConnectionStatusInterval(): void {
    clearInterval(statusCheck)
    isOverdue = false
    hidePrompt()
  },
}

/** Waits for the other phone, as long as it speaks or the customer wants to. */
export async function waitForOther<Word>(
  word: Promise<Word>,
  silence: number,
  showPrompt: ConnectionStatusHandler,
  patience?: number,
): Promise<Word> {
  const isSilent = ConnectionPingCounter.getConnectionStatus(silence, showPrompt, patience)
  return Promise.race([word, isSilent]).finally(() => ConnectionPingCounter.clearConnectionStatusInterval())
}

function hidePrompt(): void {
  prompt?.callHidePrompt()
  prompt = undefined
}

export function isConnectionTimeOut(error: unknown): boolean {
  return error instanceof Error && error.message === FlowExitCode.ConnectionTimeOut
}
