import type { ComponentType } from 'react'
import type { VantrelInstance } from '#device'
import type { TestResultCode } from '#shared'
import type { MotionKind } from '../widgets/use-motion.ts'
import type { TestParams } from './test-params.ts'

export interface TestOutcome {
  result: TestResultCode
  metaData: Record<string, unknown>
}

/** What a test reaches the world with. */
interface TestTools {
  /** The phone. */
  vantrel: VantrelInstance
  /** Tells whoever asked for the test what happened in it. */
  event(name: string, data?: unknown): void
  /** Hears what that side tells the test. Returns the way to stop. "skip" and "fail" end the test by themselves. */
  on(name: string, listener: (data: unknown) => void): () => void
}

export interface TestProps<Own = object> extends TestTools {
  params: TestParams<Own>
  /** Ends the test, which then leaves the page. Only the first call counts. */
  done(result: TestResultCode, metaData?: Record<string, unknown>): void
}

/** A test that a person does with the phone. */
export interface InteractiveTest {
  defaultParams: object
  isFullScreen: boolean
  /** What it hears of how the phone moves. */
  motion?: MotionKind | undefined
  Component: ComponentType<TestProps<never>>
}

/** A test that needs nobody. */
export interface BackgroundTest {
  defaultParams: object
  run(params: TestParams<never>, tools: TestTools & { signal: AbortSignal }): Promise<TestOutcome>
}

/**
 * A test that a person does with the phone. It starts when its component is drawn, and whatever it holds (timers, streams,
 * sounds) ends with its effects: a test can leave the page at any moment.
 */
export function defineTest<Own extends object>(
  { defaultParams, isFullScreen = false, motion }: { defaultParams: Own; isFullScreen?: boolean; motion?: MotionKind },
  Component: ComponentType<TestProps<Own>>,
): InteractiveTest {
  return { defaultParams, isFullScreen, motion, Component: Component as ComponentType<TestProps<never>> }
}

/** A test that needs nobody. What it still does ends with the signal. */
export function defineBackgroundTest<Own extends object>(
  defaultParams: Own,
  run: (params: TestParams<Own>, tools: TestTools & { signal: AbortSignal }) => Promise<TestOutcome>,
): BackgroundTest {
  return { defaultParams, run: run as BackgroundTest['run'] }
}

/** Tests by their names. Each module exports its tests under these, and is loaded when one of them first runs. */
export type TestTable = Record<string, () => Promise<Record<string, unknown>>>
