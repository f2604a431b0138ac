/*
 * Takes one test from its popup, if it has one, through full screen and brightness to its
 * component, and on to the card with its result. Two promises race for the outcome: one that the
 * test, the back button or the fence resolves, and one ordered from outside. After the race
 * everything is undone in a fixed order, and full screen is kept only for a following test that
 * wants it too.
 */
import type { ReactNode } from 'react'
import type { VantrelInstance } from '#device'
import { deferred, sleep, TestResultCode, whenAborted } from '#shared'
import type { BackgroundTest, InteractiveTest, TestOutcome } from '../registry/define-test.ts'
import type { TestParams } from '../registry/test-params.ts'
import { askForMotion } from '../widgets/use-motion.ts'
import { applyBrightness } from './brightness.ts'
import { enterFullScreen, exitFullScreen } from './full-screen.ts'
import { InternetGuard } from './internet-guard.tsx'
import { PreviewPopup } from './preview-popup.tsx'
import { ResultCard } from './result-card.tsx'
import type { Stage } from './stage.tsx'
import { TestFence } from './test-fence.tsx'
import type { TestLine } from './test-line.ts'

interface Surroundings {
  vantrel: VantrelInstance
  line: TestLine
  stage: Stage
  /** The outcome, once whoever asked for the test wants it to end. */
  ordered: Promise<TestOutcome>
  /** The test that follows. */
  next: Promise<InteractiveTest | BackgroundTest | undefined> | undefined
  sharedTestProps: Record<string, unknown> | undefined
}

/** Shows a test until it has its outcome, and leaves the phone as it was before. */
export async function runOnStage(test: InteractiveTest, params: TestParams, around: Surroundings) {
  const { vantrel, line, stage, next, sharedTestProps } = around
  const { Component, isFullScreen, motion } = test
  const { previewPopupParams, fullscreenTestResultParams, requireInternetConnection } = params
  // Marks the end of the test for whatever is still under way: a start that waits for full screen,
  // and the borrowed brightness.
  const over = new AbortController()
  const reported = deferred<TestOutcome>()
  const done = (result: TestResultCode, metaData = {}) => reported.resolve({ result, metaData })
  const skip = () => done(TestResultCode.Skipped)
  // Popup, test and card all pass through here, so an error while drawing any of them reports
  // Aborted, and going back reports Skipped. After the outcome is settled neither changes it.
  const show = (content: ReactNode) =>
    stage.show(<TestFence onFailure={() => done(TestResultCode.Aborted)}>{content}</TestFence>, {
      noTheme: params.noTheme,
      onBack: skip,
    })

  async function start(): Promise<void> {
    if (isFullScreen) await enterFullScreen()
    // The test may have been ended during the wait. Without this check it would be drawn on a
    // stage that was already cleared.
    if (over.signal.aborted) return
    // The brightness is applied right here; what is handed on is the way to put it back, which
    // runs when the test is over.
    whenAborted(over.signal, applyBrightness(vantrel, params.brightness))
    const tools = { params: params as TestParams<never>, vantrel, done, on: line.on, event: line.teller('testEvent') }
    // After a popup the component stands alone, without the internet guard and the shared
    // properties.
    if (previewPopupParams) return show(<Component {...tools} />)
    // The tools come after the shared properties, so none of those can replace "params" or "done".
    show(
      <InternetGuard vantrel={vantrel} requirement={requireInternetConnection}>
        <Component {...sharedTestProps} {...tools} />
      </InternetGuard>,
    )
  }

  // Motion is asked for before the wait for full screen, because iPhones grant it only in direct
  // response to a press.
  const startByPress = async () => {
    if (motion) await askForMotion(motion)
    await start()
  }
  if (previewPopupParams) show(<PreviewPopup params={params} onStart={startByPress} onSkip={skip} />)
  else void start()
  const outcome = await Promise.race([reported.promise, around.ordered])

  // Comes before clearing, so that a start still waiting can't draw afterwards.
  over.abort()
  // What the test still has to say when it leaves the page is heard.
  stage.clear()
  // Undefined after the last test or when the next one could not be found. Those and background
  // tests let full screen end; between two full-screen tests it stays.
  const following = await next
  if (!following || !('isFullScreen' in following && following.isFullScreen)) void exitFullScreen()

  // The enum's reverse lookup turns the code into its name, such as "Pass", under which cards are
  // configured. A result without an entry gets none, nor does a test that had a popup.
  const card = fullscreenTestResultParams?.props?.[TestResultCode[outcome.result]]
  if (card && !previewPopupParams) {
    show(<ResultCard {...card} slideupMode={fullscreenTestResultParams?.slideupMode} />)
    await sleep(fullscreenTestResultParams?.timeout ?? 3000)
    stage.clear()
  }
  return outcome
}
