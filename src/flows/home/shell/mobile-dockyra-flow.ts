import type { FlowProcedure } from '#engine'
import { DockyraExitCode, FlowExitCode } from '#shared'
import { wearTheme } from '../journeys/select-journey.ts'
import { introduceApp } from '../start/introduce-app.ts'
import { prepareHome } from '../start/prepare-home.ts'
import { startFirstJourneys } from '../start/start-first-journeys.ts'
import { answerCustomer } from './answer-customer.ts'
import { type Home, type HomeFlowInput, type HomeFlowResult, log } from './home.ts'
import { homeDocument } from './home-document.ts'
import { HomePass } from './home-pass.ts'
import { applyStatusBar } from './status-bar.ts'

/** The app: it gets ready, introduces itself once, shows the home screen and starts journeys from it. */
export const mobileDockyraFlow: FlowProcedure<HomeFlowInput | undefined, HomeFlowResult> = async toolkit => {
  const home = await prepareHome(toolkit)

  toolkit.backPoint('start')
  const result = await toolkit.step(async () => (await introduceOnce(home)) ?? showHomeScreen(home))

  home.reporter.closed({ output: DockyraExitCode[result.exitCode] })
  log.flowEnd()
  return result
}

/** Onboarding, terms and whatever else comes before the first home screen. Answers only when the customer leaves there. */
async function introduceOnce(home: Home): Promise<HomeFlowResult | undefined> {
  if (home.isIntroduced) return undefined
  home.isIntroduced = true
  return introduceApp(home)
}

/** Shows the home screen until something ends it. Home shows it again from the start. */
async function showHomeScreen(home: Home): Promise<HomeFlowResult> {
  applyStatusBar('onEnter', home.document.landingPageSettings?.statusBar)
  const pass = new HomePass(home)
  void showPhoneState(pass)
  answerCustomer(pass)
  startFirstJourneys(pass)

  const ending = await pass.ended()
  log.log(`${homeDocument.name} flow exiting`)
  if (ending?.closeClicked) return { exitCode: DockyraExitCode.Quit }
  if (ending?.exitCode === FlowExitCode.Restart) {
    log.log(`${homeDocument.name} flow restart`)
    home.isRestarted = true
    wearTheme(pass, undefined)
    home.toolkit.back('start')
  }
  return { payload: ending, exitCode: ending ? DockyraExitCode.Success : DockyraExitCode.Failed }
}

/** Adds what takes longer to find out than the home screen takes to open. */
async function showPhoneState(pass: HomePass): Promise<void> {
  const { readPhoneState } = await pass.wait(import('../panel/panel-facts.ts'))
  pass.update(await pass.wait(readPhoneState(pass.home)))
}
