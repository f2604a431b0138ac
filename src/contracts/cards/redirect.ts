import type { IconDescriptor } from '../common/icon.ts'
import type { ElementDescriptor } from '../trade-in/element-descriptor.ts'
import type { CardPreviewEvents, OpenedCard } from './card-preview.ts'
import type { PopUpsListView } from './pop-ups-list.ts'
import type { CardPress, ShownCard } from './shown-card.ts'

/** A page of ways on. Its flow answers each press; only the finish button ends it. Texts may hold markup. */
export interface RedirectView {
  input: {
    viewStrings?: { title?: string; description?: string; exploreTitle?: string }
    tiles?: ShownCard[] | undefined
    /** Short notices above everything else. */
    notifications?: ShownCard[] | undefined
    /** What the phone was worth when the customer last asked. */
    tradeInHistory?: TradeInHistory | undefined
    /** Makes it a page about this phone: what it is called, how it is doing, what it is worth. */
    actionsDataWithoutTilesView?:
      | {
          deviceCheckUp?: InformationBox | undefined
          resaleValue?: InformationBox | undefined
          repairPart?: RepairBox | undefined
          deviceValue?: InformationBox | undefined
          initialQuote?: { value?: string | undefined; highestPrice?: string | number | undefined } | undefined
          elements?: ElementDescriptor[] | undefined
        }
      | undefined
    latestTroubleShootSession?: { lastTime?: string | null | undefined } | undefined
    popUpsCarousel?: PopUpsListView['input'] | undefined
    showExplorer?: boolean | undefined
    finishButton?: { caption?: string | undefined; variant?: string | undefined } | undefined
    deviceStore?: { friendlyName?: string | undefined } | undefined
    // For the looks of some flavours.
    viewIcon?: IconDescriptor | undefined
    category?: string | undefined
    cardPreview?: OpenedCard | undefined
  }
  result: { action: 'finish' }
  events: CardPreviewEvents & {
    actionSelected: CardPress
    popupInvoked: { id: string }
    /** Wants to see the last offer for the phone. */
    summary: string
    /** Wants a look at a card before anything is done. Only some flavours send it, and what leads on from there. */
    previewSelected: { cardId: string }
  }
}

export interface TradeInHistory {
  title?: string | undefined
  description?: string | undefined
  value?: string | undefined
  image?: IconDescriptor | undefined
  buttonLabel?: string | undefined
  generatedDate?: string | undefined
  expireDate?: string | undefined
}

/** Something about the phone, and the tile that leads on from there. */
export interface InformationBox {
  title?: string | undefined
  icon?: IconDescriptor | undefined
  description?: string | undefined
  additionalDescription?: string | undefined
  /** Stands before the date. */
  dateExpireText?: string | undefined
  /** The date is the one on which it runs out, not the one from which it is. */
  showExpireDate?: boolean | undefined
  infoDialog?: InfoDialog | undefined
  button?: { title?: string | undefined; tileId?: string | undefined } | undefined
}

export interface InfoDialog {
  title?: string | undefined
  description?: string | undefined
  openIcon?: IconDescriptor | undefined
  closeIcon?: IconDescriptor | undefined
}

export interface RepairBox extends InformationBox {
  currency?: string | undefined
  /** Only a price of the type "declaredValue" is shown. */
  price?: { type?: string | undefined; value?: string | number | undefined } | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Redirect: RedirectView
  }
}
