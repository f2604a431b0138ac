import { Button, useThemeProps } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { CloseButton } from '../buttons/close-button.tsx'
import { Markup } from '../text/markup.tsx'
import { HeaderBlock } from './header-block.tsx'
import { Page } from './page.tsx'

export interface IntroButton {
  caption: string
  primary?: boolean
  secondary?: boolean
  disabled?: boolean
  onClick(): void
}

interface IntroLayoutProps {
  title?: string | undefined
  subtitle?: string | undefined
  buttons: IntroButton[]
  /** The buttons stay in sight while the page scrolls. */
  stickyActions?: boolean | undefined
  /** Offers a cross to leave the page by. */
  onClose?: (() => void) | undefined
  /** The page closes by itself, so nothing asks for a press. */
  autoDismissEnabled?: boolean | undefined
  backgroundGradient?: { background1: string; background2: string }
  children: ReactNode
  /** The view's own class names, by place. */
  classes?: { title?: string; subtitle?: string }
}

/** The page of introductions and terms, whose ways on come at the end of what there is to read. */
export function IntroLayout(input: IntroLayoutProps) {
  const props = useThemeProps({ props: input, name: 'IntroLayout' })
  const { title, subtitle, buttons, stickyActions, onClose, autoDismissEnabled, backgroundGradient, children } = props
  const { title: bold, subtitle: underTitle } = props.classes ?? {}
  const { classes, cx } = useStyles()
  const { background1, background2 } = backgroundGradient ?? {}
  const gradient = background1 && background2 ? `linear-gradient(${background1}, ${background2})` : undefined
  const waysOn = !autoDismissEnabled && (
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
  )
  return (
    <Page
      classes={{ root: cx(classes.container, classes.body), content: classes.wrapper }}
      style={{ backgroundImage: gradient }}
      header={
        onClose && (
          <header className={classes.close}>
            <CloseButton onClick={onClose} />
          </header>
        )
      }
      actions={stickyActions && waysOn}
    >
      <div className={cx(classes.childrenContainer, stickyActions && classes.childrenStickyContainer)}>
        <HeaderBlock title={title} subtitle={subtitle} classes={{ bold, subtitle: underTitle }} />
        {children}
      </div>
      {!stickyActions && waysOn}
    </Page>
  )
}

const useStyles = makeStyles({ name: 'IntroLayout' })(({ spacing }) => ({
  container: {},
  body: {},
  wrapper: { justifyContent: 'space-between', paddingBottom: spacing(3), textAlign: 'start' },
  childrenContainer: { paddingBottom: spacing(3) },
  childrenStickyContainer: {},
  close: { display: 'flex', justifyContent: 'flex-end', padding: spacing(0.5, 1, 0) },
  centerText: { textAlign: 'center' },
  stickyActions: { textAlign: 'center' },
  buttonWrapper: { width: '100%', maxWidth: 440, margin: '0 auto', '& + &': { marginTop: spacing(1) } },
  stickyButtonWrapper: {},
  button: {},
}))
