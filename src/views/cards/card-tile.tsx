/*
 * Draws a card as one large button, texts at the start and thumbnail at the end. The tile does not
 * decide what a press does: `cardButton` returns the props for that, which are spread over the
 * button.
 */
import { ButtonBase } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ShownCard } from '#contracts/cards'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { cardButton } from './card-options.ts'

interface CardTileProps {
  card: ShownCard
  /**
   * Not called for a card with a `journeyId` outside a store: the button then carries
   * `data-journeyid` in place of a click handler.
   */
  onPress(): void
  classes?: { root?: string; title?: string; image?: string }
}

/** A card of which all can be pressed: what it leads to, and a picture of that. */
export function CardTile({ card, onPress, classes: given = {} }: CardTileProps) {
  // A card without a header still gives a tile that can be pressed, only without texts and
  // picture.
  const { title, subheader, thumbnail } = card.cardHeader ?? {}
  const { classes, cx } = useStyles()
  // `cardButton` reads a React context with `use`, so it has to be called while rendering and
  // cannot move into a handler.
  return (
    <ButtonBase className={cx(classes.tile, given.root)} {...cardButton(card, onPress)}>
      <span className={classes.texts}>
        <Markup variant="h4" className={given.title} html={title} />
        <Markup className={classes.subheader} html={subheader} />
      </span>
      <Icon icon={thumbnail} classesIcon={cx(classes.image, given.image)} />
    </ButtonBase>
  )
}

/**
 * `minWidth: 0` lets the texts get narrower than their longest word, which `overflowWrap` then
 * breaks. The image does not shrink, so long titles wrap beside it.
 */
const useStyles = makeStyles()(({ palette, shape, spacing }) => ({
  tile: {
    display: 'flex',
    justifyContent: 'space-between',
    gap: spacing(2),
    width: '100%',
    height: '100%',
    minHeight: 72,
    padding: spacing(2, 2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    font: 'inherit',
    textAlign: 'start',
  },
  texts: { display: 'grid', gap: spacing(0.5), minWidth: 0, overflowWrap: 'anywhere' },
  subheader: { color: palette.text.secondary },
  image: { flexShrink: 0, maxWidth: 56, maxHeight: 56, fontSize: 40, color: palette.primary.main },
}))
