/*
 * Draws a header and a column of three cards, each with an icon, a caption and a button. One list
 * of keys drives the cards: a key picks the card's content from the input and also names the event
 * sent when its button is pressed. The view keeps no state and does not end itself.
 */
import { Button, Card } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DeviceCareIntroView, DeviceCareTile } from '#contracts'
import type { ViewProps } from '../view-props.ts'
import { Icon } from '../widgets/icon.tsx'
import { Markup } from '../widgets/markup.tsx'

/**
 * The order here is the order on the screen. 'quickCheck' reads `journeys.quickCheck` and sends
 * the event 'quickCheck', so renaming a key changes both. `as const` keeps the exact names for the
 * type check.
 */
const tiles = ['issue', 'quickCheck', 'explore'] as const

export function DeviceCareIntro({ strings, journeys, event }: ViewProps<DeviceCareIntroView>) {
  const { classes } = useStyles()
  return (
    <main className={classes.container}>
      <header>
        <Markup component="h1" variant="h1" className={classes.title} html={strings.title} />
        <Markup component="p" variant="body1" className={classes.subTitle} html={strings.subTitle} />
      </header>
      {tiles.map(tile => (
        <Tile key={tile} {...journeys[tile]} onPress={() => event(tile)} />
      ))}
    </main>
  )
}

/**
 * `callToAction` and its `link` are unpacked without defaults, so a tile lacking either would
 * throw while rendering. Only `variant` may be left out.
 */
function Tile({ caption, icon, callToAction: { variant, link }, onPress }: DeviceCareTile & { onPress(): void }) {
  const { classes } = useStyles()
  return (
    <Card className={classes.tile}>
      <Icon icon={icon} classesIcon={classes.icon} />
      <div className={classes.tileContent}>
        <Markup component="p" variant="body1" className={classes.caption} html={caption} />
        <Button
          className={classes.button}
          variant={variant ?? 'text'}
          onClick={onPress}
          endIcon={<Icon icon={link.icon} />}
        >
          {link.caption}
        </Button>
      </div>
    </Card>
  )
}

/**
 * `flexShrink: 0` keeps the icon at 56 when a long caption needs the room.
 */
const useStyles = makeStyles({ name: 'DeviceCareIntro' })(theme => ({
  container: {
    display: 'flex',
    flexDirection: 'column',
    gap: theme.spacing(2),
    maxWidth: 700,
    margin: '0 auto',
    padding: theme.spacing(2, 2.5, 4),
  },
  title: {},
  subTitle: { color: theme.palette.text.secondary, margin: theme.spacing(1, 0) },
  tile: { display: 'flex', gap: theme.spacing(2), padding: theme.spacing(2.5) },
  icon: { width: 56, height: 56, flexShrink: 0 },
  tileContent: { display: 'flex', flexDirection: 'column', alignItems: 'flex-start', gap: theme.spacing(2) },
  caption: {},
  button: {},
}))
