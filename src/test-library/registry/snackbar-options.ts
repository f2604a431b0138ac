import type { CSSProperties } from 'react'

/** A strip at the edge of the screen, a sheet with large buttons, or a page of its own. */
export type SnackbarVariant = 'snackbar' | 'slideup' | 'fullscreen'

/** How a test's messages look and behave. */
export interface SnackbarOptions {
  defaultVariant?: SnackbarVariant
  mainBackgroundColor?: string
  mainTextColor?: string
  mainButtonColor?: string
  failBackgroundColor?: string
  failTextColor?: string
  passBackgroundColor?: string
  passTextColor?: string
  warningBackgroundColor?: string
  warningTextColor?: string
  /** The message that ends a test gets a button to go on. */
  nextButtonShown?: boolean
  /** After so many milliseconds a strip that ends a test goes on by itself. 0 stands for never. */
  timeOutNextAction?: number
  centerUnbuttonedSnackbar?: boolean
  centerUnbuttonedTestEndSnackbar?: boolean
  /** A sheet's buttons stand one above the other, the last on top. */
  verticalActions?: boolean
  /** How the buttons under a photograph look: the one that most people press, and the other. */
  variants?: Partial<Record<'primary' | 'secondary', 'text' | 'outlined' | 'contained'>>
  styles?: Partial<Record<'primaryButtonStyle' | 'secondaryButtonStyle', CSSProperties>>
  /** How the result looks. */
  testEnd?: TestEndConfig
}

/** The words for results that configuration writes, and the one for all others. */
type ByResult = Partial<
  Record<'pass' | 'fail' | 'aborted' | 'skip' | 'notSupported' | 'timeout' | 'default', string | undefined>
>

export interface TestEndConfig {
  variant?: SnackbarVariant
  icons?: ByResult
  title?: ByResult
  description?: ByResult
  /** May hold placeholders: `${totalHitCount}$`. */
  additional?: ByResult
  buttonCaption?: string
}
