/*
 * Shows the shared image card inside this look's `CardPage`, which it passes in as `Layout`.
 */
import type { ImageCardView } from '#contracts/trade-in'
import type { ViewProps } from '../../display/view-props.ts'
import { ImageCard } from '../../trade-in/image-card.tsx'
import { CardPage } from './card-page.tsx'

export function QuessiteImageCard(props: ViewProps<ImageCardView>) {
  return <ImageCard {...props} Layout={CardPage} />
}
