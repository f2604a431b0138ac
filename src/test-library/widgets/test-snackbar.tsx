import { type CSSProperties, type ReactNode, useEffect, useEffectEvent } from 'react'
import { useClosedByBack } from '#views/widgets'
import type { SnackbarVariant } from '../registry/snackbar-options.ts'
import type { TestParams } from '../registry/test-params.ts'
import { type FullScreenResultProps, ResultPage } from './snackbar/result-page.tsx'
import { Sheet } from './snackbar/sheet.tsx'
import { useSnackbarStyles } from './snackbar/snackbar-styles.ts'
import { Strip } from './snackbar/strip.tsx'

/** The height that a strip and a sheet take at the edge of the screen, in pixels. */
export const SNACKBAR_HEIGHT = 80
export const SLIDEUP_SNACKBAR_HEIGHT = 216

/** The room, as a length of CSS, that a strip takes with a few lines and a button. It grows with the phone's text. */
export const stripRoom = 'max(140px, 7rem)'

export interface SnackbarAction {
  /** One without a type draws nothing. */
  type?: 'normal' | 'icon'
  id: string
  text?: string
  onClick?(): void
  /** The answer that most people give. */
  main?: boolean
  disabled?: boolean
  variant?: 'text' | 'outlined' | 'contained'
  icon?: ReactNode
  /** In a strip: the colour, or the whole style, in place of the usual. */
  color?: string
  style?: CSSProperties
  /** In a sheet: a colour of the theme, or "default". */
  colorVariant?: 'default' | 'primary' | 'secondary'
}

export interface SnackbarExplanation {
  linkCaption: string
  title: string
  body: string
  returnButtonCaption: string
  image?: string
}

export interface TestSnackbarProps {
  open: boolean
  testParams: TestParams
  /** Texts may hold markup. */
  message?: ReactNode
  submessage?: ReactNode
  /** Decides the colours of a strip. */
  type?: 'normal' | 'pass' | 'fail' | 'warning'
  variant?: SnackbarVariant | undefined
  action?: (SnackbarAction | false | null | undefined)[]
  /** Tells how the test went: a button leads on, or it goes on by itself. */
  testEnd?: boolean
  onContinue?(): void
  /** In milliseconds, for a strip. */
  autoHideDuration?: number | undefined
  onAutoHide?(): void
  /** Where a strip sits. */
  anchorOrigin?: { vertical?: 'top' | 'bottom'; horizontal?: 'left' | 'center' | 'right' }
  onOpen?(): void
  onClose?(): void
  /** Dims the test behind. */
  fullscreen?: boolean
  fullScreenVariant?: FullScreenResultProps | undefined
  /** A page that a link in the sheet opens. */
  explanation?: SnackbarExplanation | undefined
  snackbarGif?: string | undefined
}

/** What a test says and asks while it runs. It stays as long as it is `open`: only the test closes it. */
export function TestSnackbar(props: TestSnackbarProps) {
  const { open, testParams, variant, fullscreen, action = [], testEnd, onContinue } = props
  const { defaultVariant, nextButtonShown } = testParams.snackbarOptions
  const { classes } = useSnackbarStyles()
  const presentation = variant ?? defaultVariant
  const next: SnackbarAction = {
    type: 'normal',
    id: 'next',
    text: testParams.strings.next,
    onClick: () => onContinue?.(),
    main: presentation === 'slideup',
  }
  const actions = testEnd && nextButtonShown ? [...action, next] : action

  // Whoever goes back from a result has seen it.
  useClosedByBack(open && testEnd ? onContinue : undefined)

  const tellOpen = useEffectEvent(() => props.onOpen?.())
  const tellClosed = useEffectEvent(() => props.onClose?.())
  useEffect(() => {
    if (!open) return
    tellOpen()
    return () => tellClosed()
  }, [open])

  return (
    <div className={fullscreen && open ? classes.fullscreen : undefined}>
      {presentation === 'slideup' ? (
        <Sheet {...props} actions={actions} hasMainAction={action.some(each => (each || undefined)?.main)} />
      ) : presentation === 'fullscreen' ? (
        <ResultPage {...props} />
      ) : (
        <Strip {...props} actions={actions} />
      )}
    </div>
  )
}
