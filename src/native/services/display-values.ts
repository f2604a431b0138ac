export enum FullscreenBackgroundState {
  Hide,
  Show,
}

/** The colour of the status bar's signs. */
export enum StatusBarStyle {
  Dark = 'dark',
  Light = 'light',
}
