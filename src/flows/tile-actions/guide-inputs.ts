import type { Sent } from '#contracts'
import type { InstructionsView, ShowQRView } from '#contracts/guides'
import type { Translate } from '#engine'
import { ActionState } from '#shared'
import type { InstructionsData, QrData } from './action-document.ts'

/** Makes the input of the `ShowQR` view. The link tells the store, where there is one. */
export function createShowQrInput(
  { oneLinkUrl, instructions = '', buttonCaption = 'finish_button_caption', description, ...look }: QrData,
  id: string,
  tx: Translate,
  storeId?: unknown,
): Sent<ShowQRView['input']> {
  const separator = oneLinkUrl.includes('?') ? '&' : '?'
  return {
    ...look,
    id,
    cookie: storeId ? `${oneLinkUrl}${separator}store_id=${encodeURIComponent(String(storeId))}` : oneLinkUrl,
    title: tx(instructions),
    buttonCaption: tx(buttonCaption),
    description: description ? tx(description) : undefined,
  }
}

/** Makes the input of the `Instructions` view. */
export function createInstructionsInput(
  { title = '', steps = [], back }: InstructionsData,
  tx: Translate,
): Sent<InstructionsView['input']> {
  return {
    strings: { title: tx(title) },
    instructionsSteps: steps.map(({ title = '', description = '', image, ...step }) => ({
      ...step,
      title: tx(title),
      description: tx(description),
      // The address of a picture may be a caption, so that each language has its own.
      image: image?.iconType === 'uri' ? { ...image, icon: String(tx(image.icon)) } : image,
    })),
    back: back?.caption
      ? { id: back.id ?? '', state: ActionState.Enabled, icon: back.icon, strings: { caption: tx(back.caption) } }
      : undefined,
  }
}
