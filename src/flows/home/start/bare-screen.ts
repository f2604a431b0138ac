import type { StartFlow } from '#engine'
import { startOverJourneys } from '../journeys/launch-journey.ts'
import { coverPage } from '../journeys/loading-page.ts'
import { answerHomeScreen } from '../shell/answer-home-screen.ts'
import type { Home } from '../shell/home.ts'
import { mobileDockyraInput } from '../shell/home-input.ts'
import { HomePass } from '../shell/home-pass.ts'

/** Opens a home screen of which nothing is there yet but the way back, for flows that come before it. */
export function openBareScreen(home: Home): { flow: StartFlow; close(): Promise<unknown> } {
  const { deviceInfo, toolkit } = home
  const { logo, backNavigationButtonIcon } = home.document.appBarSettings
  const document = {
    appBarSettings: { logo, backNavigationButtonIcon, initialAppBarAppearance: false },
    landingPageSettings: { hideDeviceInfo: true, hideJourneyNavigation: true },
  }
  const input = mobileDockyraInput({ document, tx: toolkit.tx, deviceInfo: deviceInfo.deviceInfo, framework: {} })
  const pass = new HomePass({ ...home, document, input }, { devicePanelOptions: undefined })
  // Back is for the flows that it stands behind.
  pass.aboveJourneys.remove(coverPage(pass))
  answerHomeScreen(pass)
  return {
    flow: startOverJourneys(pass),
    close() {
      pass.end()
      return pass.ended()
    },
  }
}
