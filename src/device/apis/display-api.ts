import { FullscreenBackgroundState } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    display: DisplayApi
  }
}

/** The screen: its settings, its status bar, and what is shown on it or on a connected display. */
export class DisplayApi extends clientApi('display', {
  emitters: [
    'listenToTouchFeedbackState',
    'listenToAutoBrightnessState',
    'listenToBrightnessLevelChange',
    'listenToScreenTimeoutChange',
    'listenToWallpaperChange',
    'displayImageToHDMIDevice',
    'playVideoToHDMIDevice',
    'registerFullscreenBackgroundHandler',
    'displayOnHDMIDevice',
    'listenToAppActivity',
    'changeFullscreenBackgroundState',
  ],
}) {
  getScreenBrightnessLevel(): Promise<number> {
    return this.getBrightnessLevel()
  }

  setScreenBrightnessLevel(level: number): Promise<void> {
    return this.setBrightnessLevel(level)
  }

  showFullscreenBackground(backgroundData: Record<string, unknown> = {}) {
    return this.changeFullscreenBackgroundState(FullscreenBackgroundState.Show, backgroundData)
  }

  hideFullscreenBackground() {
    return this.changeFullscreenBackgroundState(FullscreenBackgroundState.Hide, {})
  }
}
registerApi(DisplayApi)
