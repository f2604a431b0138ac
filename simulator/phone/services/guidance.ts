/*
 * Leads through the instructions of a guide and tells how it ended, both as an event and as the
 * result. A guide without instructions gives an empty list of steps.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

interface Guide {
  instructions?: { instruction: string }[]
}

export const guidance: Handlers<typeof serviceTables.guidance> = {
  run() {},
  async runGuideMe({ guide }, { fire, leadThrough }) {
    const steps = ((guide as Guide).instructions ?? []).map(({ instruction }) => instruction)
    const isDone = await leadThrough(steps)
    const end = { finishGuideReason: isDone ? 'GuideCompleted' : 'BackButton', performedSteps: [] } as const
    fire('guideEvent', end)
    return end
  },
}
