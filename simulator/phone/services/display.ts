/*
 * Keeps the screen's settings, the fullscreen background and the status bar in the phone's state.
 * Touch feedback, automatic brightness, timeout and brightness each have a setter, a getter and a
 * listener that share one field. A listener watches that field and fires an event, so setters need
 * not know who listens. Calls for an HDMI display throw.
 */
import { FullscreenBackgroundState, type serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

/**
 * The return type never fits whatever a handler has to return, so this one function can stand for
 * several of them.
 */
function noDisplay(): never {
  throw new Error('No display is connected')
}

export const display: Handlers<typeof serviceTables.display> = {
  resetLiveWallpaper: (_, { change }) => change({ liveWallpaper: false }),
  isLiveWallpaperExists: (_, { now }) => now.liveWallpaper,
  // The watched value is wrapped in an object under the name that this event uses, as the other
  // listeners here do with theirs.
  listenToWallpaperChange: (_, { fire, watch }) =>
    watch('liveWallpaper', isLiveWallpaper => fire('liveWallpaperChange', { isLiveWallpaper })),
  setTouchFeedbackState: ({ turnOn }, { change }) => change({ touchFeedback: turnOn }),
  isTouchFeedbackEnabled: (_, { now }) => now.touchFeedback,
  listenToTouchFeedbackState: (_, { fire, watch }) =>
    watch('touchFeedback', enabled => fire('touchFeedbackState', { enabled })),
  setAutoBrightnessState: ({ enable }, { change }) => change({ autoBrightness: enable }),
  getAutoBrightnessState: (_, { now }) => now.autoBrightness,
  listenToAutoBrightnessState: (_, { fire, watch }) =>
    watch('autoBrightness', enabled => fire('autoBrightnessState', { enabled })),
  setScreenTimeout: ({ timeout }, { change }) => change({ screenTimeout: timeout }),
  getScreenTimeout: (_, { now }) => now.screenTimeout,
  listenToScreenTimeoutChange: (_, { fire, watch }) =>
    watch('screenTimeout', value => fire('screenTimeoutLevel', { value })),
  setBrightnessLevel: ({ level }, { change }) => change({ brightness: level }),
  getBrightnessLevel: (_, { now }) => now.brightness,
  listenToBrightnessLevelChange: (_, { fire, watch }) =>
    watch('brightness', value => fire('brightnessLevel', { value })),
  getDisplayCutoutHeight: (_, { now }) => now.cutoutHeight,
  displayImageToHDMIDevice: noDisplay,
  playVideoToHDMIDevice: noDisplay,
  displayOnHDMIDevice: noDisplay,
  getSupportedResolutions: noDisplay,
  // One field carries both events: a background in the state fires showBackground with its data,
  // and undefined fires hideBackground without any.
  registerFullscreenBackgroundHandler: (_, { fire, watch }) =>
    watch('fullscreenBackground', background =>
      background ? fire('showBackground', background) : fire('hideBackground'),
    ),
  // Any action but Show clears the field, even if backgroundData came along. That change is what
  // makes the registered handler fire hideBackground.
  changeFullscreenBackgroundState: ({ action, backgroundData }, { change }) =>
    change({ fullscreenBackground: action === FullscreenBackgroundState.Show ? backgroundData : undefined }),
  // The field picks the name of the event, which has no data of its own.
  listenToAppActivity: (_, { fire, watch }) =>
    watch('appInForeground', isInForeground => fire(isInForeground ? 'appResumed' : 'appMinimized')),
  keepScreenOn: ({ enable }, { change }) => change({ screenStaysOn: enable }),
  // Copies the rest of the status bar, since change is given a whole new statusBar: without the
  // copy, setting the colour would lose the style, and the reverse in setStatusBarStyle.
  setStatusBarBackgroundColor: ({ color }, { now, change }) => change({ statusBar: { ...now.statusBar, color } }),
  setStatusBarStyle: ({ style }, { now, change }) => change({ statusBar: { ...now.statusBar, style } }),
}
