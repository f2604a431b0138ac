import type { MobileDockyraInput } from '#contracts/home'

/** How far a journey has come, in words. A number alone would say nothing. */
export function progressText({
  percentCompleted,
  completedCaption,
}: NonNullable<MobileDockyraInput['progress']>): string {
  return `${percentCompleted}${completedCaption || ' %'}`
}
