import { ButtonBase, IconButton, Typography } from '@mui/material'
import { type KeyboardEvent, type ReactNode, useEffect, useRef } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { OverflowMenu, OverflowMenuLink } from '#contracts/home'
import { Icon } from '../../widgets/icons/icon.tsx'
import { appear } from '../../widgets/layout/appear.ts'
import { pageWidths } from '../../widgets/layout/page-width.ts'
import { isAppleDevice } from '../../widgets/phone/user-agent.ts'

/** To screen readers the open menu is a dialog, except on Apple devices. */
const surface = (title: string) => (isAppleDevice() ? { role: 'none' } : { role: 'dialog', 'aria-label': title })

interface MenuButtonProps {
  menu: OverflowMenu
  isOpen: boolean
  onToggle(): void
}

/** Opens and closes the menu. */
export function MenuButton({ menu, isOpen, onToggle }: MenuButtonProps) {
  const { classes, cx } = useStyles()
  const { ariaLabel = 'Menu', tabIndex } = menu.closeButtonSettings?.accessibility ?? {}
  return (
    <IconButton
      className={cx(classes.menuButton, menu.position === 'left' && classes.menuLeft)}
      aria-label={ariaLabel}
      aria-expanded={isOpen}
      tabIndex={tabIndex}
      onClick={event => {
        event.stopPropagation()
        onToggle()
      }}
    >
      <Icon icon={(isOpen && menu.closeButtonIcon) || menu.menuIcon || { icon: 'menu' }} />
    </IconButton>
  )
}

interface MenuPageProps {
  menu: OverflowMenu
  /** The bar at the top, with the button that closes the menu. */
  titleBar: ReactNode
  /** Stands below the links. */
  footer: ReactNode
  title: string
  onChoose(link: OverflowMenuLink): void
  onClose(): void
}

/** The open menu covers the whole screen. Any press on it closes it. */
export function MenuPage({ menu, titleBar, footer, title, onChoose, onClose }: MenuPageProps) {
  const { classes, cx } = useStyles()
  const page = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const opener = document.activeElement as HTMLElement | null
    page.current?.focus()
    return () => opener?.focus()
  }, [])
  const closeOnEscape = (event: KeyboardEvent) => {
    if (event.key === 'Escape') onClose()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its role depends on the device
    <div
      ref={page}
      className={cx(classes.menuPage, menu.fullScreen && classes.menuFullScreen)}
      tabIndex={-1}
      {...surface(title)}
      onClick={onClose}
      onKeyDown={closeOnEscape}
    >
      {titleBar}
      <ul className={classes.links}>
        {menu.links.map(link => (
          <li key={link.id}>
            <MenuLink link={link} menu={menu} onChoose={onChoose} />
          </li>
        ))}
      </ul>
      {footer}
    </div>
  )
}

function MenuLink({ link, menu, onChoose }: { link: OverflowMenuLink } & Pick<MenuPageProps, 'menu' | 'onChoose'>) {
  const { classes, cx } = useStyles()
  const { ariaLabel, tabIndex = 0, captionAriaLabel } = link.accessibilityOptions ?? {}
  return (
    <ButtonBase
      className={cx(classes.menuItem, menu.fullScreen && classes.menuItemFullScreen)}
      aria-label={ariaLabel ?? captionAriaLabel}
      tabIndex={tabIndex}
      onClick={() => onChoose(link)}
    >
      {link.icon && (
        <span className={classes.menuItemIcon}>
          <Icon icon={link.icon} />
        </span>
      )}
      <Typography component="span" className={classes.menuItemCaption}>
        {link.caption}
      </Typography>
      {menu.fullScreen && !link.journeyId && <Icon icon={menu.openInNewWindowIcon} classesIcon={classes.newWindow} />}
    </ButtonBase>
  )
}

const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, spacing, zIndex }) => ({
  menuButton: { width: 48, height: 48, color: palette.text.primary },
  menuLeft: { order: -1 },
  menuPage: {
    position: 'fixed',
    inset: 0,
    zIndex: zIndex.modal,
    display: 'flex',
    flexDirection: 'column',
    overflowY: 'auto',
    background: palette.background.default,
    outline: 0,
    animation: `${appear} 150ms ease-out`,
  },
  menuFullScreen: { background: palette.background.paper },
  links: {
    flex: 1,
    width: '100%',
    maxWidth: pageWidths.wide,
    margin: '0 auto',
    padding: spacing(1, 0.5),
    listStyle: 'none',
  },
  menuItem: {
    display: 'flex',
    justifyContent: 'flex-start',
    gap: spacing(2),
    width: '100%',
    minHeight: 56,
    padding: spacing(1, 2),
    borderRadius: 12,
    textAlign: 'start',
    '&:hover': { background: palette.action.hover },
  },
  menuItemFullScreen: {},
  menuItemIcon: { display: 'flex', width: 24, color: palette.primary.main },
  menuItemCaption: { flex: 1, minWidth: 0 },
  newWindow: { color: palette.text.secondary, fontSize: 20 },
}))
