/*
 * Offers the shared video player as a view, imported when its loader runs.
 */
import { defineViews } from '../../display/define-views.tsx'

export const views = defineViews({
  VideoPlayer: () => import('../common/video-player.tsx'),
})
