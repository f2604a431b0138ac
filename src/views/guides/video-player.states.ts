import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('VideoPlayer', { 'not playable': { videoUrl: 'images/none.mp4' } })
