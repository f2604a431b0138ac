import type { Sent } from '#contracts'
import type { ShownCard } from '#contracts/cards'
import type { Translate } from '#engine'
import { isRecord } from '#shared'
import type { CardConfig } from '../../tile-actions/card-document.ts'

/** The configured settings of an element that are caption keys. */
const captionSettings = ['label', 'placeholder', 'helperText', 'defaultValue', 'value']

/** Makes what views draw of a configured card. What its actions do stays with the flow. */
export function createCardInput(card: CardConfig, tx: Translate): Sent<ShownCard> {
  const { cardActions, cardContent, cardHeader, cardMedia, collapsedContent, elements, subCategories } = card
  const caption = (key: string | undefined) => key && tx(key)
  return {
    id: card.id,
    cardContent: caption(cardContent),
    cardActions: cardActions?.map(({ id, label, icon, journeyId }) => ({ id, label: caption(label), icon, journeyId })),
    cardHeader: cardHeader && {
      header: caption(cardHeader.header),
      title: caption(cardHeader.title),
      subheader: caption(cardHeader.subheader),
      thumbnail: cardHeader.thumbnail,
      icon: cardHeader.icon,
    },
    cardMedia: cardMedia && { image: cardMedia.image, title: caption(cardMedia.title) },
    collapsedContent: { paragraphs: (collapsedContent?.paragraphs ?? []).map(key => tx(key)) },
    fullScreen: card.fullScreen,
    showPreview: card.showPreview,
    journeyId: card.journeyId,
    isExplorer: card.isExplorer,
    directlyOpenRedirect: card.directlyOpenRedirect,
    actionToUse: card.actionToUse,
    elements: elements?.map(element => translateElement(element, tx)) as Sent<ShownCard>['elements'],
    explanationBackButtonCaption: caption(card.explanationBackButtonCaption),
    subCategories: subCategories?.map(each => createCardInput(each, tx)),
  }
}

/** The element with its texts as captions, and those of the elements within it. */
export function translateElement(element: Record<string, unknown>, tx: Translate): Record<string, unknown> {
  const props = isRecord(element.props) ? element.props : {}
  const { dangerouslySetInnerHTML: text } = props
  const { explanationHtml } = element
  const captions = captionSettings.flatMap(name => {
    const key = props[name]
    return typeof key === 'string' && key ? [[name, tx(key)]] : []
  })
  return {
    ...element,
    props: {
      ...props,
      ...Object.fromEntries(captions),
      ...(isRecord(text) && { dangerouslySetInnerHTML: { __html: tx(String(text.__html ?? '')) } }),
    },
    ...(typeof explanationHtml === 'string' && { explanationHtml: tx(explanationHtml) }),
    ...(Array.isArray(element.elements) && {
      elements: element.elements.map(each => (isRecord(each) ? translateElement(each, tx) : each)),
    }),
  }
}
