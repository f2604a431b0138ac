import type { VantrelInstance } from '#device'
import { within } from '#shared'

/** The phone has so long to answer, in milliseconds. */
const patience = 1000

/** How much of the page's upper edge lies behind the holes in the screen, in pixels. */
export async function readCutoutHeight({ api }: VantrelInstance, usual = 30): Promise<number> {
  const answer = await within(
    patience,
    api.display.getDisplayCutoutHeight().catch(() => undefined),
  )
  return answer ?? usual
}
