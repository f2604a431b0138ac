/*
 * Draws one row of the app bar: back button, title, search, home and, last, the menu that the
 * caller hands in. Search, home and a clickable title tell the flow of a press through `event`;
 * back goes through `usePressBack` first, which is given the plain `back` event. With a logo the
 * row leaves the back button out, and `BackButton` is exported so that it can be placed elsewhere.
 */
import { ButtonBase, IconButton } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { MobileDockyraView } from '#contracts/home'
import type { ViewProps } from '../../display/view-props.ts'
import { usePressBack } from '../../widgets/home/back-capture.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { pageWidths } from '../../widgets/layout/page-width.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'

type HomeProps = ViewProps<MobileDockyraView>

interface ToolbarProps extends HomeProps {
  /** The open menu may take the title's place. */
  isTitleHidden: boolean
  /**
   * Drawn as it is at the end of the row, whatever the other settings say.
   */
  menu: ReactNode
}

/** The row of the app bar with the title and the buttons around it. */
export function Toolbar({ isTitleHidden, menu, ...home }: ToolbarProps) {
  const { strings, logo, addClickableTitle, showSearchOption, searchIcon, homeButton, event } = home
  const { classes, cx } = useStyles()
  const words = useOwnWords()
  // Made once for both branches below, so the heading stays the same `h1` whether or not a button
  // wraps it.
  const title = <Markup component="h1" variant="h5" className={classes.title} html={strings.title} />
  return (
    <div className={cx(classes.topBar, classes.topBarColor)}>
      {!logo && <BackButton {...home} />}
      <div className={classes.titlePlace}>
        {!isTitleHidden &&
          (addClickableTitle ? (
            <ButtonBase className={classes.titleButton} onClick={() => event('homeClicked')}>
              {title}
            </ButtonBase>
          ) : (
            title
          ))}
      </div>
      {showSearchOption && (
        <BarButton
          label={words.search}
          className={cx(classes.searchOption, classes.searchIconButton)}
          icon={searchIcon ?? { icon: 'search' }}
          onPress={() => event('showSearch', true)}
        />
      )}
      {homeButton?.show && (
        <BarButton
          label={words.home}
          className={classes.homeButton}
          icon={homeButton.icon ?? { icon: 'home' }}
          onPress={() => event('homeClicked')}
        />
      )}
      {menu}
    </div>
  )
}

/**
 * The hooks stand before the early return because React needs the same hooks in the same order on
 * each render. So `usePressBack` is called even while the button is not shown.
 */
export function BackButton({ showBackNavigationButton, backNavigationButtonIcon, event }: HomeProps) {
  const { classes } = useStyles()
  const press = usePressBack(() => event('back'))
  if (!showBackNavigationButton) return null
  return (
    <BarButton
      label="back"
      className={classes.backNavigationButton}
      icon={backNavigationButtonIcon ?? { icon: 'arrow_back' }}
      onPress={press}
    />
  )
}

interface BarButtonProps {
  label: string
  icon: IconDescriptor
  className: string
  onPress(): void
}

/**
 * The caller's class comes second in `cx`, where the later rule wins: the back button gets the
 * primary colour instead of `text.primary`, and keeps the size of 48.
 */
function BarButton({ label, icon, className, onPress }: BarButtonProps) {
  const { classes, cx } = useStyles()
  return (
    <IconButton className={cx(classes.iconButton, className)} aria-label={label} onClick={onPress}>
      <Icon icon={icon} />
    </IconButton>
  )
}

/**
 * tss-react looks up a theme's `styleOverrides` by this name, so the empty rules are places that a
 * theme can fill.
 */
const useStyles = makeStyles({ name: 'MobileDockyra' })(({ palette, spacing }) => ({
  /** In line with the page below, which is no wider than that. */
  topBar: {
    display: 'flex',
    alignItems: 'center',
    maxWidth: pageWidths.wide,
    minHeight: 55,
    margin: '0 auto',
    paddingInline: 4,
  },
  topBarColor: {},
  titlePlace: { display: 'flex', flex: 1, minWidth: 0, paddingInline: spacing(1.5) },
  title: { overflowWrap: 'anywhere' },
  titleButton: { minWidth: 44, minHeight: 44, maxWidth: '100%' },
  iconButton: { width: 48, height: 48, color: palette.text.primary },
  backNavigationButton: { color: palette.primary.main },
  searchOption: {},
  searchIconButton: {},
  homeButton: {},
}))
