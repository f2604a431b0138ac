import { Button, useThemeProps } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { Markup } from './markup.tsx'

export interface IntroButton {
  caption: string
  primary?: boolean
  secondary?: boolean
  disabled?: boolean
  onClick(): void
}

interface IntroLayoutProps {
  buttons: IntroButton[]
  /** The buttons stay in sight while the page scrolls. */
  stickyActions?: boolean | undefined
  /** The page closes by itself, so nothing asks for a press. */
  autoDismissEnabled?: boolean | undefined
  backgroundGradient?: { background1: string; background2: string }
  children: ReactNode
}

/** The page of introductions and terms: what there is to read, and below it the ways on. */
export function IntroLayout(input: IntroLayoutProps) {
  const { buttons, stickyActions, autoDismissEnabled, backgroundGradient, children } = useThemeProps({
    props: input,
    name: 'IntroLayout',
  })
  const { classes, cx } = useStyles()
  const { background1, background2 } = backgroundGradient ?? {}
  const gradient = background1 && background2 ? `linear-gradient(${background1}, ${background2})` : undefined
  return (
    <div className={cx(classes.container, classes.body)} style={{ backgroundImage: gradient }}>
      <div className={classes.wrapper}>
        <div className={cx(classes.childrenContainer, stickyActions && classes.childrenStickyContainer)}>
          {children}
        </div>
        {!autoDismissEnabled && (
          <div className={stickyActions ? classes.stickyActions : classes.centerText}>
            {buttons.map(({ caption, primary, secondary, disabled, onClick }) => (
              <div key={caption} className={cx(classes.buttonWrapper, stickyActions && classes.stickyButtonWrapper)}>
                <Button
                  fullWidth
                  className={classes.button}
                  variant={primary ? 'contained' : 'text'}
                  color={secondary ? 'secondary' : 'primary'}
                  disabled={disabled ?? false}
                  onClick={onClick}
                >
                  <Markup html={caption} />
                </Button>
              </div>
            ))}
          </div>
        )}
      </div>
    </div>
  )
}

const useStyles = makeStyles({ name: 'IntroLayout' })(({ palette, spacing }) => ({
  container: { position: 'absolute', inset: 0, overflow: 'hidden auto' },
  body: { boxSizing: 'border-box', backgroundColor: palette.background.default, backgroundAttachment: 'local' },
  wrapper: {
    display: 'flex',
    flexDirection: 'column',
    justifyContent: 'space-between',
    width: '100%',
    maxWidth: 700,
    minHeight: '100%',
    margin: '0 auto',
    padding: '0 20px',
    textAlign: 'start',
  },
  childrenContainer: { padding: spacing(4, 0, 3) },
  childrenStickyContainer: {},
  centerText: { paddingBottom: spacing(3), textAlign: 'center' },
  stickyActions: {
    position: 'sticky',
    bottom: 0,
    marginInline: -20,
    padding: '16px 20px 24px',
    background: palette.background.default,
    boxShadow: `0 -1px 0 ${palette.divider}`,
    textAlign: 'center',
  },
  buttonWrapper: { maxWidth: 440, margin: '0 auto', '& + &': { marginTop: spacing(1) } },
  stickyButtonWrapper: {},
  button: {},
}))
