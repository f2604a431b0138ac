import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const guidance: Handlers<typeof serviceTables.guidance> = {
  run() {},
  /** There are no settings screens to lead through, so the guide is over at once. */
  runGuideMe(_, { fire }) {
    const end = { finishGuideReason: 'GuideCompleted', performedSteps: [] } as const
    fire('guideEvent', end)
    return end
  },
}
