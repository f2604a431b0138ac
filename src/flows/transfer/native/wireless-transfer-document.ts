import { array, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, prompts, text } from '../../toolkit/index.ts'

/** Where the phone keeps a value that the transfer goes on from. */
const keptValue = optional(object({ namespace: string(), key: string() }))

/** How the phone's own transfer application is started, by variant, and what follows it. */
export const wirelessTransferDocument = documentContract(
  configurationDomainNames.wirelessTransfer,
  object({
    strings: captions,
    /** The cards of the page that comes first. One with the id "exit" leads back. */
    transferIntro: optional(
      object({
        options: array(
          object({
            id: string(),
            type: text,
            caption: string(),
            description: text,
            icon: optional(iconDescriptor),
          }),
        ),
      }),
    ),
    requiredPermissions: optional(array(string()), []),
    /** "postTransferPrompt" follows a transfer that has taken place. */
    prompts: optional(prompts, {}),
    notifications: optional(object({ cancelClicked: optional(object({ id: string() })) }), {}),
    variants: array(
      object({
        id: string(),
        journeyOverrides: optional(
          object({
            flowOptions: optional(
              object({
                fetchTransferId: keptValue,
                fetchIsSourceDevice: keptValue,
                showPostTransferPrompt: flag,
                deleteAppAfterUse: flag,
              }),
              {},
            ),
          }),
          {},
        ),
      }),
    ),
  }),
)
