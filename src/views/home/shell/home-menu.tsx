/*
 * Draws the overflow menu: a button, and a popover with the links, captions and footer. Whether it
 * is open is the parent's to know; this code only asks for a change through onToggle. A press on a
 * link first runs onChoose and then bubbles up to the popover's paper, which calls onToggle and so
 * closes the menu. The switch for notifications stops its presses on the way, and reports through
 * event instead. Links are grouped by category before they are drawn, and that decides both their
 * order and whether a switch can appear.
 */
import { ButtonBase, Divider, IconButton, Popover, Switch, Typography } from '@mui/material'
import { type MouseEvent, type ReactNode, useRef } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { MobileDockyraView, OverflowMenu, OverflowMenuLink } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { pageWidths } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'

type HomeProps = ViewProps<MobileDockyraView>

/**
 * The parent owns isOpen, and onToggle has to flip it: the same callback serves the button, a
 * press on the paper, and the popover's own onClose for the backdrop and Escape.
 */
interface HomeMenuProps
  extends Pick<HomeProps, 'event' | 'overrideMenuZIndex' | 'isNotificationsEnabled' | 'disableNotificationToggleOff'> {
  menu: OverflowMenu
  isOpen: boolean
  onToggle(): void
  onChoose(link: OverflowMenuLink): void
  /** Stands below the links. */
  footer: ReactNode
}

/** The button at the edge of the app bar, and the links that it opens. Any press on the open menu closes it. */
export function HomeMenu(props: HomeMenuProps) {
  const { menu, isOpen, onToggle, footer, overrideMenuZIndex } = props
  const { classes, cx } = useStyles()
  const words = useOwnWords()
  // Used twice: to anchor the popover, and to measure the bar that the button sits in. The button
  // must stay a direct child of that bar, as the measure is taken from parentElement.
  const button = useRef<HTMLButtonElement>(null)
  // What closes the menu stands at the foot of the bar, and stays in sight.
  const top = (isOpen && button.current?.parentElement?.getBoundingClientRect().bottom) || 0
  // In full screen the popover has no anchor and is placed by style: with the bar's lower edge at
  // 56, top is 56 and the height is calc(100% - 56px), which leaves the bar and its button
  // uncovered. While closed, top is 0. Otherwise it hangs from the button's lower right corner;
  // anchorEl is a function so that the ref is read when the popover is placed, not during the
  // first render, when it is still null.
  return (
    <>
      <IconButton
        ref={button}
        className={cx(classes.iconButton, menu.position === 'left' && classes.menuLeft)}
        aria-label="display more actions"
        aria-haspopup="dialog"
        aria-expanded={isOpen}
        onClick={onToggle}
      >
        <Icon icon={(isOpen && menu.closeButtonIcon) || menu.menuIcon || { icon: 'more_vert' }} />
      </IconButton>
      <Popover
        open={isOpen}
        anchorReference={menu.fullScreen ? 'none' : 'anchorEl'}
        anchorEl={() => button.current}
        anchorOrigin={{ vertical: 'bottom', horizontal: 'right' }}
        transformOrigin={{ vertical: 'top', horizontal: 'right' }}
        onClose={onToggle}
        style={overrideMenuZIndex ? { zIndex: 500 } : undefined}
        classes={{ paper: cx(classes.menu, menu.fullScreen && classes.menuFullScreen) }}
        slotProps={{
          paper: {
            role: 'dialog',
            'aria-label': words.menu,
            onClick: onToggle,
            style: menu.fullScreen ? { top, height: `calc(100% - ${top}px)` } : undefined,
          },
        }}
      >
        {menu.fullScreen && menu.topCaption && (
          <Typography component="h2" variant="h3" className={classes.fullScreenTitle}>
            {menu.topCaption}
          </Typography>
        )}
        <MenuLinks {...props} />
        {menu.fullScreen && menu.bottomCaption && (
          <div className={classes.bottomCaptionContainer}>
            <Typography variant="caption" className={classes.bottomCaption}>
              {menu.bottomCaption}
            </Typography>
          </div>
        )}
        {footer && <div className={classes.menuFooter}>{footer}</div>}
      </Popover>
    </>
  )
}

/** One list, or a box for each category. Beside categories, a link without one is not shown. */
function MenuLinks(props: HomeMenuProps) {
  const { classes, cx } = useStyles()
  const { links } = props.menu
  // Links without a category are already gone from these groups, so an empty result means that no
  // link has one.
  const groups = Object.entries(byCategory(links))
  // In the plain list each link is drawn as a MenuLink; hasToggle is looked at only in the grouped
  // boxes below.
  if (groups.length === 0) {
    return (
      <ul className={classes.links}>
        {links.map(link => (
          <li key={link.id}>
            <MenuLink {...props} link={link} />
          </li>
        ))}
      </ul>
    )
  }
  // The divider stands before each link but the first, so a box of three links has two and none at
  // its edges.
  return groups.map(([categoryId, members]) => (
    <ul key={categoryId} className={cx(classes.links, classes.secondaryLightBackground, classes.group)}>
      {members.map((link, index) => (
        <li key={link.id}>
          {index > 0 && <Divider className={classes.divider} />}
          {link.hasToggle ? <PushSwitch {...props} link={link} /> : <MenuLink {...props} link={link} />}
        </li>
      ))}
    </ul>
  ))
}

/** Numbered categories come first, by their number, and the others as they first appear. */
function byCategory(links: OverflowMenuLink[]): Record<string, OverflowMenuLink[]> {
  // The order comes from the language: an object lists whole-number keys first, in rising order,
  // then the others as they were added. Categories '10', '2', 'b', 'a' come out as 2, 10, b, a. A
  // Map would keep 10 before 2, so it can't simply take this object's place.
  const groups: Record<string, OverflowMenuLink[]> = {}
  for (const link of links) {
    // An empty categoryId counts as none, just like a missing one.
    if (!link.categoryId) continue
    // Creates the list at a category's first link and keeps it for later ones, so links within a
    // category stay in the order given.
    groups[link.categoryId] ??= []
    groups[link.categoryId]?.push(link)
  }
  return groups
}

interface MenuLinkProps extends HomeMenuProps {
  link: OverflowMenuLink
}

/**
 * It doesn't close the menu itself, but lets the press bubble to the paper. In full screen, a link
 * without a journeyId also gets the icon for a new window.
 */
function MenuLink({ link, menu, onChoose }: MenuLinkProps) {
  const { classes, cx } = useStyles()
  return (
    <ButtonBase
      className={cx(classes.menuItem, menu.fullScreen && classes.menuItemFullScreen)}
      onClick={() => onChoose(link)}
    >
      <LinkCaption link={link} />
      {menu.fullScreen && !link.journeyId && <Icon icon={menu.openInNewWindowIcon} classesIcon={classes.newWindow} />}
    </ButtonBase>
  )
}

/** Turns push notifications on or off. The flow answers by changing the switch, so the menu stays open. */
function PushSwitch({ link, isNotificationsEnabled = false, disableNotificationToggleOff, event }: MenuLinkProps) {
  const { classes } = useStyles()
  // The flag locks the switch only while notifications are off. With the flag set, a switch that
  // is on still reports value false when pressed, and one that is off can't be pressed.
  const isDisabled = Boolean(disableNotificationToggleOff) && !isNotificationsEnabled
  // Without this the press would reach the paper and close the menu. It sits on the wrapper rather
  // than the button because a disabled ButtonBase takes no pointer events, so a press there lands
  // on the wrapper.
  const keepMenuOpen = (press: MouseEvent) => press.stopPropagation()
  // The outer button carries the role, the state and the press. The Switch inside is only a
  // picture of that state: inert keeps it out of focus and clicks, so that there is one control,
  // not two.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps the press from closing the menu
    // biome-ignore lint/a11y/useKeyWithClickEvents: the switch inside hears the keyboard
    <div onClick={keepMenuOpen}>
      <ButtonBase
        role="switch"
        aria-checked={isNotificationsEnabled}
        className={classes.menuItem}
        disabled={isDisabled}
        onClick={() => event('managePushNotifications', { value: !isNotificationsEnabled, linkId: link.id })}
      >
        <LinkCaption link={link} />
        <Switch component="span" checked={isNotificationsEnabled} disabled={isDisabled} inert />
      </ButtonBase>
    </div>
  )
}

function LinkCaption({ link: { icon, caption } }: { link: OverflowMenuLink }) {
  const { classes } = useStyles()
  return (
    <>
      <Icon icon={icon} classesIcon={classes.mIcon} />
      <Markup variant="body1" className={classes.menuItemCaption} html={caption} />
    </>
  )
}

/**
 * The paper is a flex column, so the auto margin on top of menuFooter takes up the spare height
 * and pushes the footer to the bottom of a full-screen menu. newWindow and bottomCaption only mute
 * their colour.
 */
const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, spacing }) => ({
  iconButton: { width: 48, height: 48, color: palette.text.primary },
  menuLeft: { order: -1 },
  /** It scrolls, and what it holds keeps its height. */
  menu: { display: 'flex', flexDirection: 'column', minWidth: 240, '& > *': { flexShrink: 0 } },
  menuFullScreen: {
    left: 0,
    width: '100%',
    maxWidth: '100%',
    maxHeight: 'none',
    padding: '0 8px',
    borderRadius: 0,
    boxShadow: 'none',
  },
  fullScreenTitle: { padding: spacing(3, 2, 1) },
  links: { width: '100%', maxWidth: pageWidths.wide, margin: '0 auto', padding: spacing(1, 0), listStyle: 'none' },
  group: {
    width: 'auto',
    margin: spacing(1),
    padding: 0,
    borderRadius: 12,
    overflow: 'hidden',
  },
  secondaryLightBackground: { background: palette.background.default },
  divider: { marginInline: spacing(2) },
  menuItem: {
    display: 'flex',
    justifyContent: 'flex-start',
    gap: spacing(2),
    width: '100%',
    minHeight: 48,
    padding: spacing(1, 2),
    textAlign: 'start',
    '&:hover': { background: palette.action.hover },
  },
  menuItemFullScreen: { minHeight: 56, borderRadius: 12 },
  mIcon: { width: 24 },
  menuItemCaption: { flex: 1, minWidth: 0 },
  newWindow: { color: palette.text.secondary },
  menuFooter: { width: '100%', maxWidth: pageWidths.wide, margin: 'auto auto 0', paddingBottom: spacing(2) },
  bottomCaptionContainer: { padding: spacing(2), textAlign: 'center' },
  bottomCaption: { color: palette.text.secondary },
}))
