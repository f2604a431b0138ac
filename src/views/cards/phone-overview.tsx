import { Button, ButtonBase, Card, IconButton, Typography } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { InfoDialog, InformationBox, RedirectView, ShownCard } from '#contracts/cards'
import { formatDate, OfferKind } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { DynamicElements } from '../trade-in/dynamic-elements.tsx'
import { ViewDialog } from '../widgets/dialogs/view-dialog.tsx'
import { useClosedByBack } from '../widgets/home/back-capture.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { cardButton } from './card-options.ts'
import { IconText } from './icon-text.tsx'
import { PopUps } from './pop-ups-list.tsx'

type PhoneOverviewProps = ViewProps<RedirectView> & {
  phone: NonNullable<RedirectView['input']['actionsDataWithoutTilesView']>
  onPress(card: ShownCard): void
}

interface ValuedBox extends InformationBox {
  price?: string | undefined
  date?: string | undefined
}

/** What is known of the phone: how it is doing and what it is worth, each with the way on from there. */
export function PhoneOverview(props: PhoneOverviewProps) {
  const { deviceStore, event, onPress, phone, popUpsCarousel, showExplorer, tiles = [], viewStrings } = props
  const { classes } = useStyles()
  const [dialog, setDialog] = useState<InfoDialog>()
  const explored = showExplorer ? tiles.filter(({ isExplorer }) => isExplorer) : []
  const pressTile = (tileId: string | undefined) => {
    const tile = tiles.find(({ id }) => id === tileId)
    if (tile) onPress(tile)
  }
  const box = (content: ValuedBox | undefined) => {
    const tile = tiles.find(({ id }) => id === content?.button?.tileId)
    return content && <Box box={content} tile={tile} onPress={onPress} onInfo={setDialog} />
  }
  const { lastTime } = props.latestTroubleShootSession ?? {}
  return (
    <>
      {deviceStore && (
        <Typography component="div" variant="h1" className={classes.deviceInfo}>
          {deviceStore.friendlyName && <h2>{deviceStore.friendlyName}</h2>}
        </Typography>
      )}
      <div className={classes.boxes}>
        {box(phone.deviceCheckUp && { ...phone.deviceCheckUp, date: formatDate(lastTime, 'MMMM D, YYYY') })}
        {box(phone.resaleValue && { ...phone.resaleValue, ...quoteOf(props) })}
        {box(phone.repairPart && { ...phone.repairPart, price: priceOf(phone.repairPart) })}
      </div>
      {phone.elements && (
        <DynamicElements
          elements={phone.elements}
          onHandleClick={({ tileId }) => pressTile(tileId)}
          className={classes.dynamicElementsContainer}
        />
      )}
      {explored.length > 0 && (
        <section className={classes.exploreContainer}>
          <Markup component="h3" variant="h4" className={classes.exploreHeader} html={viewStrings?.exploreTitle} />
          <div className={classes.exploreWrapper}>
            {explored.map(tile => (
              <ButtonBase key={tile.id} className={classes.exploreBox} {...cardButton(tile, () => onPress(tile))}>
                <Markup html={tile.cardHeader?.title} />
              </ButtonBase>
            ))}
          </div>
        </section>
      )}
      {popUpsCarousel?.popUps && popUpsCarousel.popUps.length > 0 && (
        <section className={classes.exploreContainer}>
          <Markup component="h3" variant="h4" html={popUpsCarousel.strings.sliderTitle} />
          <PopUps {...popUpsCarousel} event={event} />
        </section>
      )}
      {dialog && <Explanation dialog={dialog} onClose={() => setDialog(undefined)} />}
    </>
  )
}

interface BoxProps {
  box: ValuedBox
  tile: ShownCard | undefined
  onPress(tile: ShownCard): void
  onInfo(dialog: InfoDialog): void
}

function Box({ box, tile, onPress, onInfo }: BoxProps) {
  const { additionalDescription, button, date, dateExpireText, description, icon, infoDialog, price, title } = box
  const { classes } = useStyles()
  return (
    <Card elevation={0} className={classes.boxInformationContainer}>
      <div className={classes.titleContainer}>
        <IconText icon={icon} description={title} variant="h5" />
        {infoDialog?.openIcon && (
          <IconButton
            className={classes.informationIcon}
            aria-label={infoDialog.openIcon.accessibilityOptions?.alt ?? infoDialog.title}
            onClick={() => onInfo(infoDialog)}
          >
            <Icon icon={infoDialog.openIcon} />
          </IconButton>
        )}
      </div>
      <Markup component="p" className={classes.additionalDescription} html={additionalDescription} />
      <Markup component="p" className={classes.gridContainerDescription} html={description} />
      {(date || dateExpireText) && <p className={classes.generatedDate}>{date && `${dateExpireText ?? ''} ${date}`}</p>}
      <div className={classes.containerWithAction}>
        {button && tile && (
          <Button variant="contained" {...cardButton(tile, () => onPress(tile))}>
            <Markup html={button.title} />
          </Button>
        )}
        {price && (
          <Typography component="p" variant="h2" className={classes.price}>
            {price}
          </Typography>
        )}
      </div>
    </Card>
  )
}

function Explanation({ dialog, onClose }: { dialog: InfoDialog; onClose(): void }) {
  const { classes } = useStyles()
  useClosedByBack(onClose)
  return (
    <ViewDialog
      title={dialog.title}
      description={dialog.description}
      closeIcon={dialog.closeIcon}
      onCloseButton={onClose}
      onClose={onClose}
      classes={{ paper: classes.dialogPaper, title: classes.dialogTitle, description: classes.dialogDescription }}
    />
  )
}

/** What the phone was or may be worth. A first guess has no date. */
function quoteOf({ phone, tradeInHistory }: PhoneOverviewProps): Pick<ValuedBox, 'price' | 'date'> {
  if (tradeInHistory) {
    const { expireDate, generatedDate, value } = tradeInHistory
    return { price: value, date: formatDate(phone.resaleValue?.showExpireDate ? expireDate : generatedDate, 'll') }
  }
  const { value = '', highestPrice = '' } = phone.initialQuote ?? {}
  return { price: `${value}${highestPrice}` }
}

function priceOf({ currency = '', price }: NonNullable<PhoneOverviewProps['phone']['repairPart']>): string | undefined {
  return price?.type === OfferKind.DeclaredValue ? `${currency}${price.value}` : undefined
}

const useStyles = makeStyles({ name: 'Redirect' })(({ palette, shape, spacing }) => ({
  deviceInfo: { minHeight: '1lh', '& > h2': { margin: 0, font: 'inherit' } },
  boxes: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fit, minmax(min(280px, 100%), 1fr))',
    gap: spacing(1.5),
    'div + &': { marginTop: spacing(2.5) },
  },
  boxInformationContainer: {
    display: 'flex',
    flexDirection: 'column',
    gap: spacing(0.5),
    padding: spacing(2, 2.5),
    borderRadius: shape.borderRadius,
  },
  titleContainer: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', minHeight: 44 },
  informationIcon: { marginInlineEnd: spacing(-1.5) },
  price: { marginInlineStart: 'auto' },
  additionalDescription: { fontWeight: 700 },
  gridContainerDescription: { color: palette.text.secondary },
  // Date and price may come later, and then move nothing: the one has a line of its own, the other a place beside the button.
  generatedDate: { minHeight: '1lh', margin: 0, color: palette.text.secondary },
  containerWithAction: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(2),
    minHeight: 44,
    marginTop: 'auto',
    paddingTop: spacing(1),
  },
  dynamicElementsContainer: { marginTop: spacing(3) },
  exploreContainer: { marginTop: spacing(4) },
  exploreHeader: {},
  exploreWrapper: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: spacing(1.5), marginTop: spacing(1.5) },
  exploreBox: {
    minHeight: 72,
    padding: spacing(1.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    font: 'inherit',
    overflowWrap: 'anywhere',
  },
  dialogPaper: {},
  dialogTitle: {},
  dialogDescription: {},
}))
