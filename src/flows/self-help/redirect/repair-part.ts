import type { Sent } from '#contracts'
import type { RedirectView } from '#contracts/cards'
import type { Translate } from '#engine'
import { loadIfThere } from '../../toolkit/index.ts'
import type { RepairPartConfig } from './redirect-document.ts'
import { repairPricesDocument } from './repair-prices-document.ts'

/** Describes the first of these parts that has a price, with that; nothing where none has. */
export async function createRepairPartCard({
  tx,
  repairParts = [],
}: {
  tx: Translate
  repairParts?: readonly RepairPartConfig[] | undefined
}): Promise<Sent<NonNullable<PhoneData['repairPart']>> | undefined> {
  const { parts, prices, currency = '' } = await loadIfThere(repairPricesDocument)
  const configured = repairParts.find(({ id }) => prices[id])
  const part = parts.find(({ id }) => id === configured?.id)
  if (!configured || !part) return undefined
  const caption = (key = '') => key && tx(key)
  const { button, infoDialog } = configured
  return {
    icon: configured.icon ?? part.icon,
    title: caption(configured.title),
    description: caption(configured.description),
    additionalDescription: caption(configured.additionalDescription),
    button: { title: caption(button?.title), tileId: button?.tileId ?? '' },
    infoDialog: infoDialog && {
      ...infoDialog,
      title: caption(infoDialog.title),
      description: caption(infoDialog.description),
    },
    currency,
    price: prices[part.id] as NonNullable<PhoneData['repairPart']>['price'],
  }
}

type PhoneData = NonNullable<RedirectView['input']['actionsDataWithoutTilesView']>
