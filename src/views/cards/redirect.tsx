/*
 * Draws a page in one of two shapes. When `actionsDataWithoutTilesView` is given, `PhoneOverview`
 * fills the page; otherwise `Tiles` stacks the heading, the notifications, the last trade-in offer
 * and the cards, and a finish button may follow. Both shapes get the same `press`, which turns a
 * card into an `actionSelected` event, so a card inside a group reports just as one outside does.
 */
import { Button, ButtonBase, Card } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { RedirectView, ShownCard } from '#contracts/cards'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { HeaderBlock } from '../widgets/layout/header-block.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { cardButton } from './card-options.ts'
import { CardTile } from './card-tile.tsx'
import { PhoneOverview } from './phone-overview.tsx'

/** Ways on from here, each a card: on their own, or around what is known of the phone. */
export function Redirect(props: ViewProps<RedirectView>) {
  const { actionsDataWithoutTilesView, event, finishButton, done } = props
  const { classes } = useStyles()
  // Takes the first action alone: a card with `open` and `later` reports `open`. With no actions,
  // or an empty list, a press sends nothing.
  const press = ({ id, cardActions = [] }: ShownCard) => {
    const [action] = cardActions
    if (action) event('actionSelected', { cardId: id, actionId: action.id })
  }
  // The button needs a `finishButton` and no phone data. Otherwise this is a falsy value, which
  // `finish || undefined` turns into undefined, so that `Page` isn't handed `false`. A variant
  // that is missing or not in `buttonVariants` becomes `contained`.
  const finish = !actionsDataWithoutTilesView && finishButton && (
    <Button
      variant={buttonVariants.find(each => each === finishButton.variant) ?? 'contained'}
      className={classes.finishButton}
      onClick={() => done({ action: 'finish' })}
    >
      <Markup html={finishButton.caption} />
    </Button>
  )
  // The phone data goes along a second time as `phone`, because the check proves only the constant
  // to be present; within `props` it stays optional.
  return (
    <Page width="wide" classes={{ root: classes.container, content: classes.wrapper }} actions={finish || undefined}>
      {actionsDataWithoutTilesView ? (
        <PhoneOverview {...props} phone={actionsDataWithoutTilesView} onPress={press} />
      ) : (
        <Tiles {...props} onPress={press} />
      )}
    </Page>
  )
}

/**
 * `as const` keeps the literal types, so what `find` returns fits the `variant` of `Button`.
 */
const buttonVariants = ['contained', 'outlined', 'text'] as const

type TilesProps = ViewProps<RedirectView> & { onPress(card: ShownCard): void }

/**
 * Notifications and the offer are left out when there are none, while the heading block and the
 * card list are rendered in any case. A notification goes through `onPress` like any other card.
 * The offer is no card, so its button calls `event` itself, with `summary`.
 */
function Tiles({ viewStrings, notifications = [], tradeInHistory, tiles = [], event, onPress }: TilesProps) {
  const { classes } = useStyles()
  return (
    <>
      <HeaderBlock title={viewStrings?.title} classes={{ bold: classes.redirectTitle }} />
      {notifications.length > 0 && (
        <div className={classes.notificationsCardHolder}>
          {notifications.map(card => (
            <ButtonBase key={card.id} className={classes.notification} {...cardButton(card, () => onPress(card))}>
              <Icon icon={card.cardMedia?.image} classesIcon={classes.cardIcon} />
              <Markup className={classes.cardContent} html={card.cardContent} />
              <Icon icon={card.cardActions?.[0]?.icon} classesIcon={classes.cardAction} />
            </ButtonBase>
          ))}
        </div>
      )}
      {tradeInHistory && (
        <Card elevation={0} className={classes.tradeInHistoryContainer}>
          <div>
            <Markup component="h3" variant="h5" html={tradeInHistory.title} />
            <Markup
              component="p"
              variant="h2"
              className={classes.tradeInHistoryQuoteValue}
              html={tradeInHistory.value}
            />
            <Markup component="p" className={classes.tradeInHistoryDescription} html={tradeInHistory.description} />
          </div>
          <Icon icon={tradeInHistory.image} classesIcon={classes.tradeInHistoryImage} />
          <Button variant="contained" className={classes.tradeInHistoryButton} onClick={() => event('summary', '')}>
            <Markup html={tradeInHistory.buttonLabel} />
          </Button>
        </Card>
      )}
      <Cards cards={tiles} onPress={onPress} />
    </>
  )
}

/** Cards side by side. One that stands for several is the heading over them. */
function Cards({ cards, onPress }: { cards: ShownCard[]; onPress(card: ShownCard): void }) {
  // Calls itself for `subCategories`, so groups may hold groups. Two plain cards and a group of
  // two give three items in the outer list, the last of them with an inner list of two.
  const { classes } = useStyles()
  const tileClasses = { root: classes.tileHolder, title: classes.tileHeader, image: classes.tileImageHolder }
  return (
    <ul className={classes.cardsWrapper}>
      {cards.map(card => {
        const { id, cardHeader, subCategories = [] } = card
        // Without a header there is neither a tile nor a heading, so the card is skipped together
        // with the cards under it.
        if (!cardHeader) return null
        return subCategories.length > 0 ? (
          <li key={id} className={classes.group}>
            <Markup component="h3" variant="h4" html={cardHeader.title} />
            <Markup component="p" className={classes.cardContent} html={cardHeader.subheader} />
            <Cards cards={subCategories} onPress={onPress} />
          </li>
        ) : (
          <li key={id}>
            <CardTile card={card} onPress={() => onPress(card)} classes={tileClasses} />
          </li>
        )
      })}
    </ul>
  )
}

/**
 * The notifications' negative side margins equal their padding, so the row scrolls out to the
 * sides while its first card stays in line with the rest. In the card grid, `min(300px, 100%)`
 * lets a column get narrower than 300px where the page is, instead of overflowing. A group spans
 * the full row, which leaves its inner grid room for several columns.
 */
const useStyles = makeStyles({ name: 'Redirect' })(({ palette, shape, spacing }) => ({
  container: {},
  wrapper: {},
  redirectTitle: {},
  notificationsCardHolder: {
    display: 'flex',
    gap: spacing(1),
    overflowX: 'auto',
    margin: spacing(2, -2.5, 0),
    padding: spacing(0, 2.5, 1),
  },
  notification: {
    flex: '1 0 min(280px, 85%)',
    justifyContent: 'start',
    gap: spacing(1.5),
    minHeight: 56,
    padding: spacing(1.5, 2),
    border: `1px solid ${palette.divider}`,
    borderRadius: shape.borderRadius,
    font: 'inherit',
    textAlign: 'start',
  },
  cardIcon: { flexShrink: 0, maxWidth: 24, maxHeight: 24, color: palette.primary.main },
  cardContent: { flex: 1 },
  cardAction: { flexShrink: 0, color: palette.text.secondary },
  tradeInHistoryContainer: {
    display: 'grid',
    gridTemplateColumns: '1fr auto',
    gap: spacing(1.5, 2),
    marginTop: spacing(2),
    padding: spacing(2.5),
    borderRadius: shape.borderRadius,
  },
  tradeInHistoryQuoteValue: { marginTop: spacing(0.5) },
  tradeInHistoryDescription: { color: palette.text.secondary },
  tradeInHistoryImage: { maxWidth: 72, maxHeight: 72, fontSize: 56, color: palette.primary.main },
  tradeInHistoryButton: { gridColumn: '1 / -1', justifySelf: 'start' },
  cardsWrapper: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fill, minmax(min(300px, 100%), 1fr))',
    gap: spacing(1.5),
    margin: spacing(2.5, 0, 0),
    padding: 0,
    listStyle: 'none',
  },
  group: { gridColumn: '1 / -1', marginTop: spacing(1), '& > ul': { marginTop: spacing(1.5) } },
  tileHolder: {},
  tileHeader: {},
  tileImageHolder: {},
  finishButton: {},
}))
