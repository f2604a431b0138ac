import type { Sent } from '#contracts'
import type { InformationBox, RedirectView } from '#contracts/cards'
import type { Translate } from '#engine'
import type { CardConfig } from '../../tile-actions/card-document.ts'
import type { TradeinQuote } from '../../trade-in/quotes/quote-service.ts'
import { createCardInput, translateElement } from './card-input.ts'
import type { BoxConfig, ElementConfig, RedirectDocument, RedirectVariant } from './redirect-document.ts'

/** A quote of an earlier trade-in, with the day on which it was made. */
export type DatedQuote = TradeinQuote & { generatedDate?: string | undefined }

export type PageInput = Sent<RedirectView['input']>

interface PageRequest {
  variant: RedirectVariant
  store: RedirectDocument
  toolkit: { tx: Translate }
  tiles: readonly CardConfig[]
  notifications: readonly CardConfig[] | undefined
  /** Absent where the customer never got one; empty where none of them holds any more. */
  activeQuotes: readonly DatedQuote[] | undefined
  repairPart: PhoneInput['repairPart']
  /** Whether there are results to lead to. */
  hasTestResults: boolean
}

type PhoneInput = NonNullable<PageInput['actionsDataWithoutTilesView']>

/** Makes the input of a page that leads on to journeys. */
export function buildRedirectViewInput(request: PageRequest): PageInput {
  const { activeQuotes, notifications, store, tiles, toolkit, variant } = request
  const { tx } = toolkit
  const { options } = variant.journeyOverrides
  const { finishButton } = options
  return {
    viewStrings: {
      title: tx(variant.title || 'view_title'),
      description: tx('view_description'),
      exploreTitle: tx('explore_section_title'),
    },
    viewIcon: variant.icon,
    tiles: tiles.map(tile => createCardInput(tile, tx)),
    notifications: notifications?.map(card => createCardInput(card, tx)),
    tradeInHistory: tradeInHistoryInput(store.tradeInHistory, activeQuotes?.[0], tx),
    actionsDataWithoutTilesView: phoneInput(request),
    // Keeps the name's place.
    deviceStore: options.showDeviceFriendlyName ? {} : undefined,
    showExplorer: options.showExplorer ?? false,
    finishButton: finishButton && { ...finishButton, caption: finishButton.caption && tx(finishButton.caption) },
  }
}

function tradeInHistoryInput(
  history: RedirectDocument['tradeInHistory'],
  quote: DatedQuote | undefined,
  tx: Translate,
): PageInput['tradeInHistory'] {
  if (!history?.showHistory || !quote?.description || !quote.expiresIn) return undefined
  return {
    title: tx(history.title ?? ''),
    buttonLabel: tx(history.buttonLabel ?? ''),
    image: history.image,
    description: quote.expiresIn,
    value: quote.description,
    generatedDate: quote.generatedDate,
    expireDate: quote.expireDate,
  }
}

function phoneInput({ variant, toolkit, hasTestResults, ...found }: PageRequest): PhoneInput | undefined {
  const { tx } = toolkit
  const configured = variant.journeyOverrides.options.actionsDataWithoutTiles
  if (!configured) return undefined
  const hasQuote = found.activeQuotes !== undefined
  const box = (config: BoxConfig | undefined) => config && boxInput(config, hasQuote, tx)
  return {
    deviceCheckUp: box(configured.deviceCheckUp),
    deviceValue: box(configured.deviceValue),
    resaleValue: box(configured.resaleValue),
    repairPart: found.repairPart,
    elements: configured.elements
      ?.filter(({ suggestionsButton }) => !suggestionsButton || hasTestResults)
      .map(element => quoteElement(element, hasQuote, tx)) as PhoneInput['elements'],
  }
}

function boxInput(config: BoxConfig, hasQuote: boolean, tx: Translate): Sent<InformationBox> {
  const caption = (key = '') => key && tx(key)
  const button = hasQuote ? config.buttonForQuote : config.buttonForNonQuote
  return {
    title: caption(config.title),
    icon: config.icon,
    description: caption(hasQuote ? config.descriptionForQuote : config.descriptionForNonQuote),
    additionalDescription: caption(hasQuote ? config.subDescriptionForQuote : config.subDescriptionForNonQuote),
    button: button && { ...button, title: caption(button.title) },
    dateExpireText: caption(config.dateExpireText),
    showExpireDate: config.showExpireDate,
    infoDialog: config.infoDialog && {
      ...config.infoDialog,
      title: caption(config.infoDialog.title),
      description: caption(config.infoDialog.description),
    },
  }
}

/** A button may lead elsewhere once the customer was told what the phone is worth. */
function quoteElement(element: ElementConfig, hasQuote: boolean, tx: Translate): Record<string, unknown> {
  const { buttonForQuote, buttonForNonQuote } = element
  if (!buttonForQuote || !buttonForNonQuote) return translateElement(element, tx)
  const { title = '', tileId } = hasQuote ? buttonForQuote : buttonForNonQuote
  const props = { ...element.props, dangerouslySetInnerHTML: { __html: title } }
  return translateElement({ ...element, props, tileId }, tx)
}
