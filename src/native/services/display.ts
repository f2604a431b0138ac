import { flag, named, nothing, number, optional, record, request, serviceTable, text } from './service-table.ts'

export enum DisplayRequest {
  ResetLiveWallpaper,
  IsLiveWallpaperExists,
  SetTouchFeedbackState,
  IsTouchFeedbackEnabled,
  SetAutoBrightnessState,
  GetAutoBrightnessState,
  SetScreenTimeout,
  GetScreenTimeout,
  SetBrightnessLevel,
  GetBrightnessLevel,
  GetDisplayCutoutHeight,
  ListenToTouchFeedbackState,
  ListenToAutoBrightnessState,
  ListenToBrightnessLevelChange,
  ListenToScreenTimeoutChange,
  ListenToWallpaperChange,
  DisplayImageToHDMIDevice,
  PlayVideoToHDMIDevice,
  GetSupportedResolutions,
  RegisterFullscreenBackgroundHandler,
  ChangeFullscreenBackgroundState,
  DuplicateScreenToHDMIDevice,
  ListenToAppActivity,
  KeepScreenOn,
  SetStatusBarBackgroundColor,
  SetStatusBarStyle,
}

export enum FullscreenBackgroundState {
  Hide,
  Show,
}

/** The colour of the status bar's signs. */
export enum StatusBarStyle {
  Dark = 'dark',
  Light = 'light',
}

const enabled = named<{ enabled: boolean }>()
const level = named<{ value: number }>()
const deviceHandle = text('deviceHandle')
const displayParams = record('displayParams')

/** The screen: its settings, its status bar, and what is shown on it or on a connected display. */
export const display = serviceTable('display', DisplayRequest, {
  resetLiveWallpaper: request(DisplayRequest.ResetLiveWallpaper),
  isLiveWallpaperExists: request(DisplayRequest.IsLiveWallpaperExists).answers<boolean>(),
  setTouchFeedbackState: request(DisplayRequest.SetTouchFeedbackState, flag('turnOn')),
  isTouchFeedbackEnabled: request(DisplayRequest.IsTouchFeedbackEnabled).answers<boolean>(),
  setAutoBrightnessState: request(DisplayRequest.SetAutoBrightnessState, flag('enable')),
  getAutoBrightnessState: request(DisplayRequest.GetAutoBrightnessState).answers<boolean>(),
  /** In milliseconds. */
  setScreenTimeout: request(DisplayRequest.SetScreenTimeout, number('timeout')),
  getScreenTimeout: request(DisplayRequest.GetScreenTimeout).answers<number>(),
  /** In percent. */
  setBrightnessLevel: request(DisplayRequest.SetBrightnessLevel, number('level')),
  getBrightnessLevel: request(DisplayRequest.GetBrightnessLevel).answers<number>(),
  getDisplayCutoutHeight: request(DisplayRequest.GetDisplayCutoutHeight).answers<number>(),
  listenToTouchFeedbackState: request(DisplayRequest.ListenToTouchFeedbackState).watches(enabled('touchFeedbackState')),
  listenToAutoBrightnessState: request(DisplayRequest.ListenToAutoBrightnessState).watches(
    enabled('autoBrightnessState'),
  ),
  listenToBrightnessLevelChange: request(DisplayRequest.ListenToBrightnessLevelChange).watches(
    level('brightnessLevel'),
  ),
  listenToScreenTimeoutChange: request(DisplayRequest.ListenToScreenTimeoutChange).watches(level('screenTimeoutLevel')),
  listenToWallpaperChange: request(DisplayRequest.ListenToWallpaperChange).watches(
    named<{ isLiveWallpaper: boolean }>()('liveWallpaperChange'),
  ),
  displayImageToHDMIDevice: request(DisplayRequest.DisplayImageToHDMIDevice, deviceHandle, displayParams).stops(),
  playVideoToHDMIDevice: request(DisplayRequest.PlayVideoToHDMIDevice, deviceHandle, displayParams).stops(),
  getSupportedResolutions: request(DisplayRequest.GetSupportedResolutions, deviceHandle).answers<unknown[]>(),
  registerFullscreenBackgroundHandler: request(DisplayRequest.RegisterFullscreenBackgroundHandler)
    .streams(record('showBackground'), nothing('hideBackground'))
    .convertsErrors(),
  changeFullscreenBackgroundState: request(
    DisplayRequest.ChangeFullscreenBackgroundState,
    named<FullscreenBackgroundState>()('action'),
    record('backgroundData'),
  ),
  /** Mirrors the phone's own screen, for which the handle stays empty. */
  displayOnHDMIDevice: request(
    DisplayRequest.DuplicateScreenToHDMIDevice,
    displayParams,
    optional(deviceHandle, ''),
  ).stops(),
  listenToAppActivity: request(DisplayRequest.ListenToAppActivity).watches(
    nothing('appMinimized'),
    nothing('appResumed'),
    nothing('appDestroyed'),
  ),
  keepScreenOn: request(DisplayRequest.KeepScreenOn, flag('enable')),
  setStatusBarBackgroundColor: request(DisplayRequest.SetStatusBarBackgroundColor, text('color')),
  setStatusBarStyle: request(DisplayRequest.SetStatusBarStyle, named<`${StatusBarStyle}`>()('style')),
})
