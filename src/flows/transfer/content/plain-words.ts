import type { PromptConfig } from '../../toolkit/index.ts'
import { DataSelectionTextKey as TextKey } from './transfer-texts.ts'

/** What a transfer says where its document has no words for it. */
export const plainWords = {
  [TextKey.DataSelectionNotAllowedCaption]: "Your new phone didn't allow it. Go back to be asked again.",
  [TextKey.DataSelectionNotReadableCaption]: "The app isn't allowed to see them on this phone. Go back to allow it.",
  [TextKey.DataSelectionUnreadableCaption]: "Couldn't be read on this phone",
  [TextKey.PairingNoCamera]: "The camera can't be used. Go back and enter the code instead.",
  [TextKey.TransferClosedTypes]: 'Not allowed: ${types}$. Start again to allow it.',
  [TextKey.TransferUntoldTypes]: 'Not all could be found: ${types}$. Start again to look for the rest.',
  [TextKey.TransferContactsLeftTitle]: 'Contacts still on their way: ${left}$',
  [TextKey.TransferContactsLeftDescription]: 'Keep this app on the phone until all are in the address book.',
  transfer_broken_off_title: 'The move broke off',
  transfer_broken_off_description:
    'Nothing came from your old phone for too long. What has arrived stays here. Connect the phones again to move the rest.',
  transfer_cancel_there_title: "Your old phone hasn't answered",
  transfer_cancel_there_description: 'You can cancel the move there. What has arrived stays on this phone.',
  transfer_notice_read: 'OK',
}

const options = [{ id: 'dismiss', caption: 'transfer_notice_read', level: 'primary' }]

/** Notices that a document may lack. */
export const plainPrompts = {
  transferBrokenOffPrompt: {
    title: 'transfer_broken_off_title',
    description: 'transfer_broken_off_description',
    options,
  },
  cancelOnSourcePrompt: {
    title: 'transfer_cancel_there_title',
    description: 'transfer_cancel_there_description',
    options,
  },
} satisfies Record<string, PromptConfig>
