import type { TimelineSession } from '#contracts/history'
import { SessionStatus } from '#shared'

const hour = 60 * 60 * 1000

/** The levels of certificates are captions of the history. */
export type WipeLevel = 'wipe_level' | 'wipe_level_2' | 'wipe_level_3'

interface Rules {
  wipeCertLevelLogicSwitchDate?: string | undefined
  wipeCertLevel3MaxTimelineDistanceMs?: number | undefined
}

/** Those in which the phone was told to erase itself. Any other one left it as it was. */
export function begunWipes(sessions: TimelineSession[]): TimelineSession[] {
  return sessions.filter(({ sessionInfo, wipeInfo }) => {
    return sessionInfo?.state !== SessionStatus.Cancel || wipeInfo?.wipeSucceeded
  })
}

/** The level that a phone's last wipes give it, newest first. None for a phone that gets no certificate. */
export function wipeLevelOf([last, before]: TimelineSession[], rules: Rules): WipeLevel | undefined {
  if (!last || !wasErased(last)) return undefined
  const switchDate = getWipeCertLevelLogicSwitchDate(rules.wipeCertLevelLogicSwitchDate)
  if (!switchDate || sessionFirstTime(last) < Date.parse(switchDate)) return 'wipe_level'
  if (!isLevel2Certified(last)) return undefined
  const { wipeCertLevel3MaxTimelineDistanceMs: longest = 2 * hour } = rules
  const isTwice = before && wasErased(before) && isLevel2Certified(before)
  const isSoon = before && sessionFirstTime(last) - sessionFirstTime(before) <= longest
  return isTwice && isSoon ? 'wipe_level_3' : 'wipe_level_2'
}

function wasErased({ wipeInfo, sessionInfo }: TimelineSession): boolean {
  return wipeInfo?.wipeSucceeded ?? sessionInfo?.state === SessionStatus.Success
}

/** Nothing was left in the phone that a wipe doesn't reach. */
export function isLevel2Certified({ wipeInfo, deviceInfo }: TimelineSession): boolean {
  if (typeof wipeInfo?.cardsRemovalValidation === 'boolean') return wipeInfo.cardsRemovalValidation
  const { simCardPresent, sdCardPresent } = Object(deviceInfo?.attributes)
  return !simCardPresent && !sdCardPresent
}

/** The day from which the stricter rules hold, if it has come. */
export function getWipeCertLevelLogicSwitchDate(date?: string): string | null {
  return date && Date.parse(date) <= Date.now() ? date : null
}

/** In milliseconds, by the clock of where the phone was erased. */
export function sessionFirstTime({ sessionInfo }: TimelineSession): number {
  const { firstTime, timezoneOffsetHours } = sessionInfo ?? {}
  return Date.parse(firstTime ?? '') + (timezoneOffsetHours ?? 0) * hour
}
