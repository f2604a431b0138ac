import { DockyraExitCode } from '#shared'
import { readSimNetworkInfo } from '../toolkit/index.ts'
import type { Home, HomeFlowResult } from './home.ts'

/** Takes the customer through what comes before the first home screen. Answers only when they leave the app there. */
export async function introduceApp(home: Home): Promise<HomeFlowResult | undefined> {
  const { document, reporter, tellHostApp } = home
  const { landingPageSettings: settings = {} } = document
  if (!settings.useOnBoardingFlow) {
    if (needsOnBoarding(home)) {
      const { showOnBoarding } = await import('./onboarding.ts')
      const { closeClicked } = await showOnBoarding(home)
      if (closeClicked) return { exitCode: DockyraExitCode.Quit }
    } else if (!settings.preserveSplashScreen) tellHostApp('finishSplash', {})

    void readSimNetworkInfo(home.device).then(reporter.carrierInfo)
  }
  return undefined
}

/** Whether this start shows the introduction of the app. */
export function needsOnBoarding({ document, launchCount, termsAccepted }: Home): boolean {
  const { onBoardingDetails: details, landingPageSettings: settings = {} } = document
  if (details?.showOnBoardingUnlessTermsAndConditionsAccepted) return !termsAccepted
  return Boolean(settings.showOnBoarding && details) && !(settings.showOnBoardingOnce && launchCount > 1)
}
