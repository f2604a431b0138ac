import type { DiagnosticsCategory, TestInteraction } from '#contracts/diagnostics'

/** How long the tests will take that still wait: all, or only those that the phone or the customer does. */
export function secondsLeft(categories: DiagnosticsCategory[] = [], interaction?: TestInteraction): number {
  return categories
    .flatMap(({ tests = [] }) => tests)
    .filter(({ state }) => state === 'waiting')
    .filter(({ interactionType = 'auto' }) => !interaction || interactionType === interaction)
    .reduce((sum, { estimatedTime = 0 }) => sum + estimatedTime, 0)
}
