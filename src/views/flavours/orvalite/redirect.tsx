/*
 * Shows a title and a nested list of tiles, or a card's preview in their place. Tiles calls itself
 * for tiles that have subCategories and hands the same onPress down, so a press at any depth ends
 * in the one press function, which turns it into an event. TileHeader draws both the headings of
 * groups and the contents of rows.
 */
import { makeStyles } from 'tss-react/mui'
import type { RedirectView, ShownCard } from '#contracts/cards'
import { cardButton } from '../../cards/card-options.ts'
import { CardPreviewView } from '../../cards/card-preview-view.tsx'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { Line, Lines } from './lines.tsx'

type RedirectProps = ViewProps<RedirectView>

/** Ways on from here, those that belong together under a heading of their own. */
export function OrvaliteRedirect({ viewStrings, viewIcon, tiles = [], cardPreview, event }: RedirectProps) {
  const { classes } = useStyles()
  // The preview replaces the whole page, tiles included. This has to stay below useStyles, as
  // hooks must run in every render.
  if (cardPreview?.showPreview) return <CardPreviewView preview={cardPreview.preview} event={event} />
  // Of cardActions only the first counts, and a preview goes before it. A tile 'call' with the
  // actions [{ id: 'open' }] sends actionSelected with cardId 'call' and actionId 'open'; a tile
  // with neither preview nor action sends nothing.
  const press = ({ id: cardId, showPreview, cardActions: [action] = [] }: ShownCard) => {
    if (showPreview) event('previewSelected', { cardId })
    else if (action) event('actionSelected', { cardId, actionId: action.id, logData: {} })
  }
  return (
    <Page classes={{ content: classes.container }}>
      <Icon icon={viewIcon} classesIcon={classes.viewIcon} />
      <Markup component="h2" variant="h3" className={classes.redirectTitle} html={viewStrings?.title} />
      <Tiles tiles={tiles} onPress={press} />
    </Page>
  )
}

/** A tile without a heading is not shown, and nothing in it. */
function Tiles({ tiles, onPress }: { tiles: ShownCard[]; onPress(tile: ShownCard): void }) {
  const { classes } = useStyles()
  return (
    <Lines>
      {tiles.map(tile => {
        const { id, cardHeader, subCategories = [] } = tile
        if (!cardHeader) return null
        // A tile with subCategories is only a heading: it is no button, so its own showPreview and
        // cardActions are not used. An empty list counts as none and gives a row to press.
        return subCategories.length > 0 ? (
          <li key={id}>
            <div className={classes.mainTile}>
              <TileHeader {...cardHeader} />
            </div>
            <div className={classes.subTiles}>
              <Tiles tiles={subCategories} onPress={onPress} />
            </div>
          </li>
        ) : (
          <Line key={id} {...cardButton(tile, () => onPress(tile))}>
            <TileHeader {...cardHeader} />
          </Line>
        )
      })}
    </Lines>
  )
}

function TileHeader({ icon, title, subheader, thumbnail }: NonNullable<ShownCard['cardHeader']>) {
  const { classes } = useStyles()
  return (
    <>
      <Icon icon={icon} classesIcon={classes.icon} />
      <span className={classes.texts}>
        <Markup html={title} />
        <Markup className={classes.subheader} html={subheader} />
      </span>
      <Icon icon={thumbnail} classesIcon={classes.thumbnail} />
    </>
  )
}

/**
 * Each level of subTiles adds its own spacing(4) at the start, so depth shows as indent. The
 * subheader sets its weight back to 400, as it would inherit 700 inside mainTile.
 */
const useStyles = makeStyles({ name: 'Redirect' })(({ palette, spacing }) => ({
  container: { background: palette.background.paper },
  viewIcon: { maxWidth: 48, maxHeight: 48, marginBottom: spacing(1), fontSize: 40, color: palette.primary.main },
  redirectTitle: { marginBottom: spacing(2) },
  mainTile: { display: 'flex', alignItems: 'center', gap: spacing(1.5), minHeight: 48, fontWeight: 700 },
  subTiles: { marginBottom: 14, paddingInlineStart: spacing(4) },
  icon: { flex: 'none', maxWidth: 24, maxHeight: 24, color: palette.primary.main },
  texts: { display: 'grid', flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
  subheader: { color: palette.text.secondary, fontWeight: 400 },
  thumbnail: { flex: 'none', maxWidth: 40, maxHeight: 40, color: palette.action.active },
}))
