/*
 * Lays out a tile for each part of device care and turns a press on one into an event of the same
 * name. One key ties it all together: it finds the tile's words and icon in journeys, and it is
 * what press sends. The key of the latest press is kept at module level, outside React, so it
 * outlives the page, and the matching Tile asks for the focus when the page is mounted again.
 */
import { Button } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DeviceCareIntroView, DeviceCareTile } from '#contracts/home'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { pageMargin } from '../widgets/layout/page-width.ts'
import { useArrival } from '../widgets/layout/use-arrival.ts'
import { Markup } from '../widgets/text/markup.tsx'

/**
 * The order here is the order on the page. A key needs its entry in journeys, as Tile takes
 * callToAction apart without a fallback.
 */
const tiles = ['issue', 'quickCheck', 'explore'] as const

/** The tile that the customer last went through. Back on this page, they go on from there. */
let lastPressed: (typeof tiles)[number] | undefined

/** The landing page of device care. Each tile can be pressed anywhere. */
export function DeviceCareIntro({ strings, journeys, event }: ViewProps<DeviceCareIntroView>) {
  const { classes } = useStyles()
  // The key is stored before the event goes out, since the event may lead away from this page.
  // Storing it draws nothing anew, and autoFocus acts at mounting, so the focus does not jump at
  // the press itself.
  const press = (tile: (typeof tiles)[number]) => {
    lastPressed = tile
    event(tile)
  }
  return (
    <div ref={useArrival()} className={classes.container}>
      <Markup component="h2" variant="h1" className={classes.title} html={strings.title} />
      <Markup component="p" className={classes.subTitle} html={strings.subTitle} />
      <div className={classes.tiles}>
        {tiles.map(tile => (
          <Tile key={tile} {...journeys[tile]} autoFocus={tile === lastPressed} onPress={() => press(tile)} />
        ))}
      </div>
    </div>
  )
}

interface TileProps extends DeviceCareTile {
  autoFocus: boolean
  onPress(): void
}

function Tile({ caption, icon, callToAction, autoFocus, onPress }: TileProps) {
  const { classes, cx } = useStyles()
  const { variant = 'text', link } = callToAction
  // A 'contained' button makes its whole tile the main one, with the primary colour and an h4
  // caption. Without a variant the button counts as 'text', and its tile stays plain with a body1
  // caption.
  const isMain = variant === 'contained'
  return (
    <div className={cx(classes.tile, isMain && classes.mainTile)}>
      {icon && (
        <div className={classes.icon}>
          <Icon icon={icon} materialProps={{ fontSize: 'inherit' }} />
        </div>
      )}
      <Markup component="p" variant={isMain ? 'h4' : 'body1'} className={classes.caption} html={caption} />
      <Button
        className={classes.button}
        variant={variant}
        autoFocus={autoFocus}
        onClick={onPress}
        endIcon={<Icon icon={link.icon} />}
      >
        {link.caption}
      </Button>
    </div>
  )
}

/**
 * The button must stay static: its '::after' is then measured from the tile, the nearest
 * positioned ancestor, and not from the button. A position on the button would shrink the area
 * that can be pressed to the button itself.
 */
const useStyles = makeStyles({ name: 'DeviceCareIntro' })(({ palette, spacing, shape, breakpoints }) => ({
  container: { padding: `${spacing(1)} ${pageMargin('wide')} ${spacing(4)}` },
  title: {},
  subTitle: { marginTop: spacing(0.5), color: palette.text.secondary },
  tiles: {
    display: 'grid',
    gap: spacing(2),
    marginTop: spacing(2.5),
    [breakpoints.up(768)]: { gridAutoColumns: '1fr', gridAutoFlow: 'column' },
  },
  tile: {
    position: 'relative',
    display: 'grid',
    gridTemplateColumns: '1fr auto',
    gridTemplateRows: '1fr auto',
    gap: spacing(1.5, 2),
    padding: spacing(2, 2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
  },
  mainTile: {
    background: palette.primary.main,
    color: palette.primary.contrastText,
    '& button': { background: palette.primary.contrastText, color: palette.primary.main },
  },
  icon: {
    gridArea: '1 / 2',
    fontSize: 48,
    lineHeight: 1,
    '& img': { display: 'block', width: 60, height: 60 },
  },
  caption: { gridArea: '1 / 1' },
  /** Its own area covers the tile. */
  button: {
    position: 'static',
    gridArea: '2 / 1 / auto / span 2',
    justifySelf: 'start',
    minHeight: 44,
    padding: spacing(1, 2.5),
    '&.MuiButton-text': { marginInlineStart: spacing(-2.5), background: 'none' },
    '&::after': { content: "''", position: 'absolute', inset: 0 },
  },
}))
