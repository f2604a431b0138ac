import { DockyraExitCode } from '#shared'
import { readSimNetworkInfo } from '../../toolkit/index.ts'
import type { Home, HomeFlowResult } from '../shell/home.ts'

/** Takes the customer through what comes before the first home screen. Answers only when they leave the app there. */
export async function introduceApp(home: Home): Promise<HomeFlowResult | undefined> {
  const { document } = home
  const left = document.landingPageSettings?.useOnBoardingFlow ? undefined : await welcomeCustomer(home)
  if (left || !document.hooks?.length) return left
  const { runPreHooks } = await import('./pre-hooks.ts')
  return runPreHooks(home)
}

/** Onboarding, terms and permissions, as far as the document and earlier starts leave any of them to do. */
async function welcomeCustomer(home: Home): Promise<HomeFlowResult | undefined> {
  const { document, reporter, termsAccepted, toolkit } = home
  const { preserveSplashScreen, hideTnC, alwaysShowTnC } = document.landingPageSettings ?? {}
  const asksForTerms = alwaysShowTnC || !(termsAccepted || hideTnC)
  const introduction = needsOnBoarding(home) ? await import('./onboarding.ts') : undefined
  if (introduction) {
    const { closeClicked } = await introduction.showOnBoarding(home)
    if (!asksForTerms) await introduction.countAsAccepted(home)
    if (closeClicked) return { exitCode: DockyraExitCode.Quit }
  } else if (!preserveSplashScreen) toolkit.externalEvent('finishSplash', {})

  if (asksForTerms) {
    const { showTerms } = await import('./ask-for-terms.ts')
    const exitCode = await showTerms(home)
    if (exitCode === DockyraExitCode.TncDeclined) return { exitCode }
    await introduction?.countAsAccepted(home)
  }

  const { permissions = [], requestPermissionsInMainFlow } = document.requestPermissionsOnLaunch ?? {}
  if (permissions.length > 0 && !requestPermissionsInMainFlow) {
    void import('./launch-permissions.ts').then(({ requestLaunchPermissions }) => requestLaunchPermissions(home))
  }
  void readSimNetworkInfo(home.device).then(reporter.carrierInfo)
  return undefined
}

/** Whether this start shows the introduction of the app. */
function needsOnBoarding({ document, launchCount, termsAccepted }: Home): boolean {
  const { onBoardingDetails: details, landingPageSettings: settings = {} } = document
  if (details?.showOnBoardingUnlessTermsAndConditionsAccepted) return !termsAccepted
  return Boolean(settings.showOnBoarding && details) && !(settings.showOnBoardingOnce && launchCount > 1)
}
