import { Button, Drawer, IconButton, Link, ListItemButton, ListItemText, Menu, MenuItem } from '@mui/material'
import { type ReactNode, useState } from 'react'
import type { WindowControl } from '#contracts/stores'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { useAllWords } from '../../widgets/text/all-words.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { DockyraMenuIcon } from './service-icons.tsx'
import { useStore } from './store-screen.ts'
import { useRetailDockyraStyles } from './styles.ts'
import { TabStrip } from './tab-strip.tsx'
import { focusedWindow } from './window-shell.ts'

/** The menu, the tabs, and what concerns all of them. */
export function TopBar() {
  const { classes, cx } = useRetailDockyraStyles()
  const { props } = useStore()
  const { event, strings, networkIndication: network, logoUrl, packageVersionNumber, remoteHostId } = props
  const logo = logoUrl && <Icon icon={{ icon: logoUrl, iconType: 'uri' }} classesIcon={classes.logo} />
  return (
    <header className={classes.topBar}>
      <DrawerMenu />
      {logo && <div className={classes.leftLogo}>{logo}</div>}
      {packageVersionNumber && <span className={classes.packageVersionNumber}>{packageVersionNumber}</span>}
      {remoteHostId && (
        <Link component="button" className={classes.remoteHostId} onClick={() => event('remoteDisconnectAction', null)}>
          <Markup html={remoteHostId} />
        </Link>
      )}
      <TabStrip />
      {logo && <div className={classes.rightLogo}>{logo}</div>}
      {network && network.state !== 'hidden' && (
        <div className={cx(classes.networkBtn, network.state === 'disabled' ? classes.error : classes.success)}>
          <Icon icon={network.icon} />
        </div>
      )}
      <Palettes />
      <Languages />
      {props.logoutButton && (
        <Button className={classes.logoutCaption} onClick={() => event('logoutSelected', {})}>
          {strings.logout_button_caption}
        </Button>
      )}
      <WindowControls />
    </header>
  )
}

function DrawerMenu() {
  const { classes, theme } = useRetailDockyraStyles()
  const { props, tab } = useStore()
  const { menuItems = [], event } = props
  const [isOpen, open] = useState(false)
  const words = useAllWords()
  if (menuItems.length === 0) return null
  return (
    <>
      <IconButton className={classes.menuBtn} aria-label={words.menu} onClick={() => open(true)}>
        <DockyraMenuIcon palette={theme.palette} svgProps={{ width: 24, height: 24 }} />
      </IconButton>
      <Drawer open={isOpen} onClose={() => open(false)}>
        <nav className={classes.menu}>
          {menuItems.map(({ id, title, icon }) => (
            <ListItemButton
              key={id}
              className={classes.menuItem}
              onClick={() => {
                event('menuItemSelected', { featureId: id, tabId: tab.id })
                open(false)
              }}
            >
              <Icon icon={icon} materialProps={{ color: 'primary' }} />
              <ListItemText>{title}</ListItemText>
            </ListItemButton>
          ))}
        </nav>
      </Drawer>
    </>
  )
}

interface Choice {
  id: string
  label: string
  before?: ReactNode
}

/** A button that shows what holds now, and lists what else there is. */
function Chooser({
  name,
  now,
  choices,
  onChoose,
}: {
  name: string
  now: ReactNode
  choices: Choice[]
  onChoose(id: string): void
}) {
  const { classes } = useRetailDockyraStyles()
  const [anchor, openAt] = useState<HTMLElement | null>(null)
  if (choices.length < 2) return null
  return (
    <>
      <Button
        color="inherit"
        className={classes.menuBtnLanguages}
        aria-label={name}
        aria-haspopup="menu"
        endIcon={<MaterialIcon icon="expand_more" />}
        onClick={({ currentTarget }) => openAt(currentTarget)}
      >
        {now}
      </Button>
      <Menu anchorEl={anchor} open={anchor !== null} onClose={() => openAt(null)}>
        {choices.map(({ id, label, before }) => (
          <MenuItem
            key={id}
            onClick={() => {
              onChoose(id)
              openAt(null)
            }}
          >
            {before}
            {label}
          </MenuItem>
        ))}
      </Menu>
    </>
  )
}

function Palettes() {
  const { classes } = useRetailDockyraStyles()
  const { colorPalettes = [], event } = useStore().props
  const circle = (background = '') => <span className={classes.colorCircle} style={{ background }} />
  const current = colorPalettes.find(each => each.current)
  return (
    <Chooser
      name={current?.label ?? ''}
      now={circle(current?.thumbnailColor)}
      choices={colorPalettes.map(({ id, label, thumbnailColor }) => ({ id, label, before: circle(thumbnailColor) }))}
      onChoose={paletteId => event('changeColorPalette', { paletteId })}
    />
  )
}

function Languages() {
  const { languages = [], event } = useStore().props
  const words = useAllWords()
  const label = languages.find(({ current }) => current)?.label ?? words.language
  return (
    <Chooser
      name={label}
      now={label}
      choices={languages}
      onChoose={languageId => event('changeLanguage', { languageId })}
    />
  )
}

const windowIcons: Record<WindowControl, string> = { minimize: 'minimize', maximize: 'crop_square', close: 'close' }

/** A control that was there once keeps its place. */
function WindowControls() {
  const { classes } = useRetailDockyraStyles()
  const { props, tab } = useStore()
  const { windowControls, event } = props
  const [appeared, remember] = useState<WindowControl[]>([])
  if (!windowControls) return null
  const shown = Object.keys(windowIcons) as WindowControl[]
  const isNew = shown.filter(control => windowControls[control] && !appeared.includes(control))
  if (isNew.length > 0) remember([...appeared, ...isNew])

  const actions: Record<WindowControl, () => void> = {
    minimize: () => focusedWindow()?.minimize(),
    maximize() {
      const window = focusedWindow()
      if (window?.isMaximized()) window.restore()
      else window?.maximize()
    },
    close: () => event('close', { tabId: tab.id }),
  }
  return (
    <div className={classes.windowIcons}>
      {shown
        .filter(control => appeared.includes(control))
        .map(control => (
          <IconButton
            key={control}
            className={classes.windowBtn}
            aria-label={control}
            disabled={!windowControls[control]}
            style={{ opacity: windowControls[control] ? 1 : 0 }}
            onClick={actions[control]}
          >
            <MaterialIcon icon={windowIcons[control]} className={classes.windowIcon} />
          </IconButton>
        ))}
    </div>
  )
}
