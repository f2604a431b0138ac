export { FullPage, useSharedTestStyles } from './full-page.tsx'
export { createFullScreenProps, replaceWithDictionary } from './full-screen-props.ts'
export { Image } from './image.tsx'
export { log, logError } from './log.ts'
export { ProgressContainer, ProgressContainerV2 } from './progress-container.tsx'
export { ResultBar } from './result-bar.tsx'
export { TestCard } from './test-card.tsx'
export {
  SLIDEUP_SNACKBAR_HEIGHT,
  SNACKBAR_HEIGHT,
  type SnackbarAction,
  TestSnackbar,
  type TestSnackbarProps,
} from './test-snackbar.tsx'
export { Timer } from './timer.tsx'
export { TimingCaption } from './timing-caption.tsx'
export { useCountdown } from './use-countdown.ts'
