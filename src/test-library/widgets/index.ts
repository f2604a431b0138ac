export { type CarouselInstructions, CarouselIntro, type CarouselIntroConfig } from './carousel-intro.tsx'
export { centredAt } from './centred-at.ts'
export { everySecond } from './every-second.ts'
export { FullPage, useSharedTestStyles } from './full-page.tsx'
export { createFullScreenProps, replaceWithDictionary } from './full-screen-props.ts'
export { Image } from './image.tsx'
export { imageResources } from './image-resources.ts'
export { isIosOperationalSystem } from './is-ios.ts'
export { ListeningQuiz } from './listening-quiz.tsx'
export { log, logError } from './log.ts'
export { getMediaDevices } from './media-devices.ts'
export { ProgressContainer, ProgressContainerV2 } from './progress-container.tsx'
export { randomWhole } from './random-whole.ts'
export { ReadOut } from './read-out.tsx'
export { ResultBar } from './result-bar.tsx'
export { resultOfRefusal } from './result-of-refusal.ts'
export { takeFocus } from './take-focus.ts'
export { TestCard } from './test-card.tsx'
export { TestExplanation } from './test-explanation.tsx'
export {
  SLIDEUP_SNACKBAR_HEIGHT,
  SNACKBAR_HEIGHT,
  type SnackbarAction,
  stripRoom,
  TestSnackbar,
  type TestSnackbarProps,
} from './test-snackbar.tsx'
export { timeToTell } from './time-to-tell.ts'
export { Timer } from './timer.tsx'
export { TimingCaption } from './timing-caption.tsx'
export { openToneGenerator } from './tone-generator.ts'
export { useCountdown } from './use-countdown.ts'
export { type Finger, useFingers } from './use-fingers.ts'
export { useIsAway } from './use-is-away.ts'
export { useMotion } from './use-motion.ts'
export { useOnResize } from './use-on-resize.ts'
export { untilOver, useProcedure } from './use-procedure.ts'
export { useReturns } from './use-returns.ts'
export { Waiting } from './waiting.tsx'
